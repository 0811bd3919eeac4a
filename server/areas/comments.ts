import { Answer } from '../../src/agreed/answers.ts'
import { longest } from '../../src/agreed/limits.ts'
import { type Call, Envelope, Refusal } from '../call.ts'
import { day } from '../clock.ts'
import { checkPace } from '../entries/checkPace.ts'
import { removeComment } from '../entries/removeComment.ts'
import { sentAgain } from '../entries/sentAgain.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { floorRecord } from '../records/commentRecord.ts'
import { flag } from '../records/values.ts'
import { Allowance } from '../store/Allowance.ts'
import type { Entry } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'
import type { Comment } from '../tables/reactions.ts'

/** Comments below an entry: floors (top-level comments), and their replies. */
export function commentsArea(server: LocalServer) {
  const { store, relations, ids, clock, notices } = server
  const { accounts, comments, follows, likes } = store.tables
  /** Characters in a day, by their `length`: an emoji may have a dozen. Everybody who opens an entry loads all replies of a floor. */
  const allowance = new Allowance({ account: 100e3, address: 400e3, basic: 5000 }, day)

  const findEntry = (call: Call): Entry => {
    const entry = relations.findEntry(call.text('nid'), call.optionalText('nid_type'))
    if (!entry || relations.isGone(entry, call.account)) throw new Refusal(Answer.gone, '内容不存在')
    return entry
  }

  const findComment = (call: Call, key: 'floor_id' | 'sub_floor_id'): Comment => {
    const comment = comments.get(call.text(key))
    const isReply = comment?.floorId !== undefined
    if (!comment || isReply !== (key === 'sub_floor_id')) throw new Refusal(Answer.gone, '这条评论已被删除')
    return comment
  }

  server.on('GET', '/comments/comment_area/', 'guest', (call) => {
    const entry = findEntry(call)
    const replies = new Map<number, Comment[]>()
    const floors: Comment[] = []
    for (const comment of relations.commentsOf(entry.id)) {
      if (comment.floorId === undefined) floors.push(comment)
      else replies.set(comment.floorId, [...(replies.get(comment.floorId) ?? []), comment])
    }
    floors.sort((one, other) => other.at - one.at || other.id - one.id)
    const inOrder = (floor: Comment) => (replies.get(floor.id) ?? []).sort((one, other) => one.id - other.id)
    return pageOf(call, floors).map((floor) => floorRecord(server, floor, inOrder(floor), call.account))
  })

  /** Whether `other` takes comments from this account: some users take them from followers alone. */
  const isOpenTo = ({ username }: Account, other: string) =>
    !accounts.get(other)?.onlyFansComment || other === username || follows.has(`${username} ${other}`)

  /** Returns the id of the new comment; for a retry, that of the first one. */
  const write = (call: Call, entry: Entry, floor?: Comment) => {
    const { me } = call
    const text = call.text('comment', longest.comment).trim()
    const wanted = call.optionalText('to_user') ?? ''
    // Replies go only to users who have written on this floor. Else any user could be sent notices.
    const isThere = (one: Comment) => one.from === wanted && (one.floorId ?? one.id) === floor?.id
    const to = relations.commentsOf(entry.id).some(isThere) ? wanted : (floor?.from ?? entry.author)
    if (!isOpenTo(me, entry.author) || !isOpenTo(me, to)) return new Envelope({ ret: Answer.followersOnly, data: -1 })
    const sending = call.optionalText('sending')
    if (sending) server.lateRequests.refuse(call, `comment ${sending}`)
    const place = { entryId: entry.id, ...(floor && { floorId: floor.id }) }
    const comment = { ...place, from: me.username, to, text, ...(sending && { sending }) }
    const own = relations.commentsBy(me.username)
    const isSame = (one: Comment) =>
      one.entryId === entry.id && one.floorId === floor?.id && one.to === to && one.text === text
    const earlier = sending
      ? own.find((one) => one.sending === sending && isSame(one))
      : sentAgain(server, own, { at: (one) => one.at, isSame })
    if (earlier) return earlier.id
    checkPace(server, me.username, 'comments')
    allowance.take(text.length)
    return store.inOneGo(() => {
      const written = comments.put({ ...comment, id: ids.nextNumber('comment'), at: clock.now() })
      notices.commented(written)
      return written.id
    })
  }

  server.on('POST', '/comments/comment_area/', 'user', (call) => write(call, findEntry(call)))

  server.on('POST', '/comments/comment_area_detail/', 'user', (call) => {
    const entry = findEntry(call)
    const floor = findComment(call, 'floor_id')
    if (floor.entryId !== entry.id) throw new Refusal(Answer.gone, '这条评论已被删除')
    return write(call, entry, floor)
  })

  /** Users delete their own comments, and all below their own entries. Idempotent. */
  const remove = (call: Call, key: 'floor_id' | 'sub_floor_id') => {
    const comment = comments.get(call.text(key))
    if (!comment) return
    const { username } = call.me
    const isAllowed = comment.from === username || store.tables.entries.get(comment.entryId)?.author === username
    if (!isAllowed) throw new Refusal(Answer.notAllowed, '不能删除他人的评论')
    server.lateRequests.refuse(call, `comment ${comment.sending ?? comment.id}`)
    removeComment(server, comment)
  }
  server.on('DELETE', '/comments/comment_area/', 'user', (call) => remove(call, 'floor_id'))
  server.on('DELETE', '/comments/comment_area_detail/', 'user', (call) => remove(call, 'sub_floor_id'))

  const like = (path: string, key: 'floor_id' | 'sub_floor_id') =>
    server.on('POST', path, 'user', (call) => {
      const { me } = call
      const comment = findComment(call, key)
      const target = String(comment.id)
      server.lateRequests.refuse(call, `like ${target}`)
      const like = `${me.username} ${target}`
      const isWanted = call.switched('thumb', likes.has(like))
      if (!isWanted) likes.remove(like)
      else if (!likes.has(like)) {
        store.inOneGo(() => {
          likes.put({ username: me.username, target, at: clock.now() })
          notices.likedComment(comment, me)
        })
      }
      return { do_thumb_up: flag(isWanted) }
    })
  like('/comments/comment_like/', 'floor_id')
  like('/comments/comment_sec_like/', 'sub_floor_id')
}
