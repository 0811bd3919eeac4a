import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { day, timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { ShortLived } from '../people/shortLived.ts'
import { titleOf } from '../records/entryRecord.ts'
import { likedCount } from '../records/userRecord.ts'
import { flag } from '../records/values.ts'
import type { Entry } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'
import type { Comment } from '../tables/reactions.ts'
import type { Chat } from './chat.ts'
import { keepTogether, personOf } from './frame.ts'

/** Notices about likes, follows, comments and mentions. Users get none about what they did themselves. */
export class Notices {
  /** Likes and follows of the last day. Given again, they send no notice: else a stranger could make a phone ring without end. */
  private readonly told

  constructor(private readonly server: Ground & { chat: Chat }) {
    this.told = new ShortLived<boolean>(server, day)
  }

  liked(entry: Entry, by: Account) {
    this.tellOnce(by, entry.author, 'like', entry.id, {
      nid: entry.id,
      nid_type: entryKinds[entry.kind],
      title: titleOf(entry),
      liked_cnt: String(likedCount(this.server, entry.author)),
    })
  }

  likedComment(comment: Comment, by: Account) {
    const entry = this.server.store.tables.entries.get(comment.entryId)
    if (!entry) return
    this.tellOnce(by, comment.from, 'like', String(comment.id), {
      nid: entry.id,
      nid_type: entryKinds.comment,
      // Phones look here for the kind of the entry that they open.
      title: entryKinds[entry.kind],
      liked_cnt: String(likedCount(this.server, comment.from)),
    })
  }

  followed(user: Account, by: Account) {
    const isMutual = this.server.store.tables.follows.has(`${user.username} ${by.username}`)
    this.tellOnce(by, user.username, 'focus', '', { do_focus: flag(isMutual) })
    if (!isMutual) return
    this.server.chat.send(user.username, { ctrl: 'addf_focus', friend: personOf(by) })
    this.server.chat.send(by.username, { ctrl: 'addf_focus', friend: personOf(user) })
  }

  /** A reply is news for the one answered, and for the entry's author too. */
  commented(comment: Comment) {
    const { accounts, entries, comments } = this.server.store.tables
    const entry = entries.get(comment.entryId)
    const by = accounts.get(comment.from)
    if (!entry || !by) return
    const about = {
      to_username: comment.to,
      to_nickname: accounts.get(comment.to)?.nickname ?? '',
      nid: entry.id,
      nid_type: entryKinds[entry.kind],
    }
    if (comment.floorId === undefined) {
      this.tellOf(by, entry.author, 'comment', { ...about, comment1: comment.text, floor_id: String(comment.id) })
      return
    }
    const floor = comments.get(String(comment.floorId))
    const answered = this.server.relations
      .commentsOf(entry.id)
      .filter(({ id, floorId, from }) => floorId === comment.floorId && id < comment.id && from === comment.to)
      .at(-1)
    const reply = {
      ...about,
      comment1: (answered ?? floor)?.text ?? '',
      comment2: comment.text,
      floor_id: String(comment.floorId),
      sub_floor_id: String(comment.id),
    }
    for (const reader of new Set([comment.to, entry.author])) this.tellOf(by, reader, 'comment', reply)
  }

  /** Followers get a red dot, mentioned users a notice. */
  published(entry: Entry) {
    const { relations, chat } = this.server
    const followers = relations.followersOf(entry.author).map(({ follower }) => follower)
    chat.sendOnce(followers, { ctrl: 'dynamic_notice' })
    for (const username of 'mentions' in entry ? entry.mentions : []) this.mentioned(username, entry)
  }

  mentioned(username: string, entry: Entry) {
    const author = this.server.store.tables.accounts.get(entry.author)
    const about = { nid: entry.id, nid_type: entryKinds[entry.kind], title: titleOf(entry) }
    if (author) this.tellOf(author, username, 'at', about)
  }

  /** Values without content are left out: a key that is there means something. */
  tell(to: string, ctrl: string, data: Record<string, string>) {
    const given = Object.entries(data).filter(([, value]) => value !== '')
    this.server.chat.send(to, {
      ctrl,
      data: Object.fromEntries(given.map(([key, value]) => [key, keepTogether(value)])),
    })
  }

  private tellOnce(by: Account, to: string, ctrl: string, about: string, data: Record<string, string>) {
    const key = [by.username, to, ctrl, about].join(' ')
    if (this.told.get(key)) return
    this.server.store.whenWritten(() => this.told.put(key, true))
    this.tellOf(by, to, ctrl, data)
  }

  private tellOf(by: Account, to: string, ctrl: string, data: Record<string, string>) {
    if (to === by.username) return
    const from = { from_username: by.username, from_nickname: by.nickname, from_photo: by.photo }
    this.tell(to, ctrl, { ...from, ...data, tm: timeText(this.server.clock.now()) })
  }
}
