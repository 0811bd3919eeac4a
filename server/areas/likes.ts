/*
 * Sets or takes back a user's like of an entry. The handler finds the entry, settles which state
 * is wanted, writes the likes table and answers with that state and the count of likes.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { flag } from '../records/values.ts'

export function likesArea(server: LocalServer) {
  const { store, clock, relations, notices } = server
  const { likes } = store.tables

  /** A like can be taken back even if the entry is gone. */
  server.on('POST', '/usr/like_works/', 'user', (call) => {
    const { me } = call
    const entry = relations.findEntry(call.text('nid'), call.optionalText('status'), call.optionalText('to_username'))
    if (!entry) throw new Refusal(Answer.gone, '内容不存在')
    server.lateRequests.refuse(call, `like ${entry.id}`)
    const isGone = relations.isGone(entry, me)
    // Both has and remove use this key, so it must match the one that the table gives a record
    // with this username and target.
    const key = `${me.username} ${entry.id}`
    const isWanted = call.switched('thumb', likes.has(key))
    if (isWanted && isGone) throw new Refusal(Answer.gone, '内容不存在')
    // A like that is already there is not put again, which keeps its first time and sends no
    // second notice.
    if (!isWanted) likes.remove(key)
    else if (!likes.has(key)) {
      store.inOneGo(() => {
        likes.put({ username: me.username, target: entry.id, at: clock.now() })
        notices.liked(entry, me)
      })
    }
    return { content_liked_cnt: isGone ? '0' : String(relations.likesOf.count(entry.id)), do_thumb_up: flag(isWanted) }
  })
}
