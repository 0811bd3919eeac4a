import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { chatTimeNow } from '@/models/ChatMessage'

/** Turns a time from the server into the format of the tables. Undefined for an invalid time. */
export function readTime(time: unknown): string | undefined {
  const seconds = Number(time)
  return formatChineseDate(seconds > 0 ? new Date(seconds * 1000) : DateUtil.parse(String(time)))
}

/** A frame with an invalid time counts as sent now, so that it is not lost. */
export const frameTime = ({ send_tm }: { send_tm?: unknown }) => readTime(send_tm) ?? chatTimeNow()
