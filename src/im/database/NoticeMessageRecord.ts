import { rowOf } from '@/agreed/codes'
import { officialNotices } from '@/agreed/officialNotices'
import { parseMapString, toMapText } from '@/core/parseMapString'
import { AppGlobals } from '@/models/AppGlobals'
import { chatTime, chatTimeNow } from '@/models/ChatMessage'
import { fromKeys, integer, recordOf, text } from '@/models/decodeRecord'

/** A notice: one frame of the socket, and one row of the notice table. */
export class NoticeMessageRecord extends recordOf({
  /** "like", "focus", "comment", "at", "order", "order_op", "system" or "activity". */
  ctrl: text,
  /** Map text. */
  data: (value) => (typeof value === 'object' ? toMapText({ ...value }) : String(value)),
  send_tm: chatTime,
  readflag: integer,
  msgid: text,
}) {
  override send_tm = chatTimeNow()
}

/** What a listed notice takes over from its row. */
class ListedNotice extends recordOf({}) {
  msgid?: string
  readflag?: number
  send_tm?: string
}

/** A like, a follow or a mention. */
export class LikeNotice extends recordOf(
  {
    from_username: text,
    from_nickname: text,
    from_photo: text,
    nid: text,
    title: text,
    /** Of a follower: "1" when the user follows back. */
    nid_type: fromKeys(text, 'nid_type', 'do_focus'),
    tm: text,
    liked_cnt: text,
  },
  ListedNotice,
) {}

export class CommentNotice extends recordOf(
  {
    from_username: text,
    from_nickname: text,
    from_photo: text,
    /** Whose comment was answered. */
    to_username: text,
    to_nickname: text,
    nid: text,
    nid_type: text,
    /** The comment, or the one that was answered. */
    comment1: text,
    /** The answer. */
    comment2: text,
    tm: text,
    floor_id: text,
    sub_floor_id: text,
  },
  ListedNotice,
) {}

/** An order waits for the user. */
export class SystemNotice extends recordOf(
  {
    /** The order's status. */
    type: text,
    content: text,
    img: text,
    order_id: text,
    title: text,
  },
  ListedNotice,
) {
  /** The time of the notice. */
  get tm() {
    return this.send_tm
  }
}

const officialTexts: { readonly [name in keyof typeof officialNotices]?: (reason?: string) => string } = {
  certified: () =>
    '恭喜您已在题材、色彩、构图、决定性瞬间、稳定性5个维度上通过审核，欢迎加入Quovix大家庭。请到个人主页发布自己的摄影服务及作品吧，海量客户正在奔来！——澜舟谷科技致',
  notCertified: (reason) => `非常抱歉，您的摄影师认证失败！${reason || '请完善作品、身份信息'}。`,
  paidOut: () => '恭喜您，您的提现操作成功。',
  notPaidOut: () => '非常抱歉，您的提现操作已被拒绝。',
}

/** A message from the staff, or about an activity. */
export class OfficialNotice extends recordOf({ type: text, content: text }, ListedNotice) {
  override read(json: unknown) {
    super.read(json)
    const write = rowOf(officialNotices, officialTexts, this.type)
    if (write) this.content = `Dear ${AppGlobals.currentUser?.nickname ?? ''} ${write(this.content)}`
    return this
  }

  /** The time of the notice. */
  get tm() {
    return this.send_tm
  }
}

/** Reads the notice in a row. */
export const noticeIn = <Notice extends ListedNotice>(
  Type: new () => Notice,
  { data, msgid, readflag, send_tm }: NoticeMessageRecord,
): Notice => Object.assign(new Type().read(parseMapString(data)), { msgid, readflag, send_tm })
