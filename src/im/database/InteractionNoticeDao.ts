import { parseMapString, toMapText } from '@/core/parseMapString'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { decodeList } from '@/models/decodeRecord'
import type { Statement } from '@/platform/SqlDatabase'
import { ChatDatabase, orderCardsOnly, tableOf } from './ChatDatabase'
import {
  CommentNotice,
  LikeNotice,
  NoticeMessageRecord,
  noticeIn,
  OfficialNotice,
  SystemNotice,
} from './NoticeMessageRecord'

const pageSize = 20

export const interactionKinds = ['like', 'focus', 'comment', 'at']
export const officialKinds = ['system', 'activity']
const systemKinds = ['order', 'order_op', ...officialKinds]

const ofKinds = 'ctrl in (select value from json_each(?))'

const oneNotice = (msgid: string): Condition => ['msgid = ?', msgid]
const allOf = (kinds: string[]): Condition => [ofKinds, JSON.stringify(kinds)]
type Condition = [sql: string, value: string]

/** Tells how many rows have changed. */
async function markRead([condition, value]: Condition, ...others: Statement[]): Promise<number> {
  const database = await ChatDatabase.open()
  const sql = `update ${tableOf.notices} set readflag = 1 where readflag = 0 and ${condition}`
  const results = await database.transaction([[sql, [value]], ...others])
  const count = results.reduce((sum, { changes }) => sum + changes, 0)
  if (count > 0) ChatSocketManager.changes.next({ kind: 'mark' })
  return count
}

/** The last entry of the page before. */
type LastShown = { msgid?: string; send_tm?: string }

/**
 * The latest notices of some kinds. They are sorted by time, because their ids have two forms. A page continues after the last
 * entry shown, whatever has arrived meanwhile.
 */
async function list<Notice>(
  kinds: string[],
  read: (row: NoticeMessageRecord) => Notice,
  after: LastShown = {},
): Promise<Notice[]> {
  const database = await ChatDatabase.open()
  const rows = await database.query(
    `select ctrl, data, send_tm, readflag, msgid from ${tableOf.notices}
      where ${ofKinds} and ifnull((send_tm, msgid) < (?, ?), true) order by send_tm desc, msgid desc limit ${pageSize}`,
    [JSON.stringify(kinds), after.send_tm, after.msgid],
  )
  return decodeList(rows, (row) => read(NoticeMessageRecord.fromJson(row)))
}

/** Notices: likes, follows, comments, mentions, orders, decisions of the staff. */
export const InteractionNoticeDao = {
  /**
   * Stores a notice, as a part of the caller's transaction. One that exists is replaced only by a later one: if the same comes
   * again, it stays read.
   */
  storeStatement({ ctrl, data, send_tm, readflag, msgid }: NoticeMessageRecord): Statement {
    return [
      `insert into ${tableOf.notices} (ctrl, data, send_tm, readflag, msgid) values (?, ?, ?, ?, ?)
        on conflict (msgid) do update set ctrl = excluded.ctrl, data = excluded.data, send_tm = excluded.send_tm,
          readflag = excluded.readflag where excluded.send_tm > send_tm`,
      [ctrl, data, send_tm, readflag, msgid],
    ]
  },

  /** After the user has followed or unfollowed `username`: shows that in the notice about this follower, if there is one. */
  async storeFocusNotice(username: string, isFollowed: boolean) {
    const database = await ChatDatabase.open()
    const msgid = `${username}-focus`
    const [row] = await database.query<{ data: string }>(`select data from ${tableOf.notices} where msgid = ?`, [msgid])
    if (!row) return
    const data = toMapText({ ...parseMapString(row.data), do_focus: Number(isFollowed) })
    await database.execute(`update ${tableOf.notices} set data = ?, readflag = 1 where msgid = ?`, [data, msgid])
    ChatSocketManager.changes.next({ kind: 'mark' })
  },

  /** One notice, or all interactions. */
  markInteractionsRead: (msgid?: string) => markRead(msgid ? oneNotice(msgid) : allOf(interactionKinds)),

  /** One notice alone, or all about orders and from the staff, with the order cards of the chats. */
  markSystemNoticesRead: (msgid?: string) =>
    msgid
      ? markRead(oneNotice(msgid))
      : markRead(allOf(systemKinds), [
          `update ${tableOf.messages} set isRead = 1 where isRead = 0 and ${orderCardsOnly}`,
        ]),

  listLikes: (after?: LastShown) => list(['like'], (row) => noticeIn(LikeNotice, row), after),
  listFocus: (after?: LastShown) => list(['focus'], (row) => noticeIn(LikeNotice, row), after),
  /** A mention is a `LikeNotice`. */
  listCommentsAndMentions: (after?: LastShown): Promise<(CommentNotice | LikeNotice)[]> =>
    list(['comment', 'at'], (row) => noticeIn(row.ctrl === 'at' ? LikeNotice : CommentNotice, row), after),
  listOrderOps: (after?: LastShown) => list(['order_op'], (row) => noticeIn(SystemNotice, row), after),
  listSystemNotices: (after?: LastShown) => list(['system', 'activity'], (row) => noticeIn(OfficialNotice, row), after),
}
