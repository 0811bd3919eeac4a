import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { type FieldReader, integer, numberText, recordOf, text } from './decodeRecord'

export const chatTimeNow = () => formatChineseDate(DateUtil.now())

/** Times travel as seconds since 1970 and are kept as "2026-06-15 14:32:07". */
export const chatTime: FieldReader<string> = (value) => {
  const seconds = numberText(value)
  return seconds === undefined ? text(value) : formatChineseDate(new Date(seconds * 1000))
}

/** The state of a message on its way to the server. */
export enum SendStatus {
  /** Not delivered yet. It is sent again automatically, and at a tap. */
  waiting = 0,
  onItsWay = 1,
  /** Delivered or received. */
  delivered = 2,
  /** The phone or the server has refused it. It is sent again at a tap only. */
  refused = 3,
  /** Shown on this device only, and never sent. */
  local = 5,
}

/** Two messages closer than this share one line with the time. */
const dividerGap = 3 * 60_000

/** A message: one frame of the socket, and one row of the message table. */
export class ChatMessage extends recordOf({
  /** See `messageKinds`. */
  msgtype: text,
  msgid: text,
  /** Pictures and recordings come as bytes and are kept apart. */
  data: (value) => (typeof value === 'string' ? value : ''),
  ctrl: text,
  cmd: text,
  from: text,
  to: text,
  send_tm: chatTime,
  isRead: integer,
  /** See `SendStatus`. */
  sendStatu: integer,
  sender: text,
  /** The size of a picture (`168#,@126`) or the seconds of a recording. */
  other1: text,
}) {
  override data = ''
  override send_tm = chatTimeNow()
  /** 1 when the list shows the time above it. */
  showTime?: number

  override toJson() {
    return { ...super.toJson(), isRead: this.isRead ?? 0, sendStatu: this.sendStatu ?? 2 }
  }

  /** Decides whether `next` has its time above it. Call it on the last message that has. */
  markTimeDivider(next: ChatMessage): boolean {
    const gap = (DateUtil.toEpochMillis(next.send_tm) ?? 0) - (DateUtil.toEpochMillis(this.send_tm) ?? 0)
    const shows = Math.abs(gap) >= dividerGap
    next.showTime = shows ? 1 : 0
    return shows
  }
}
