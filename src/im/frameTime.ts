import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { chatTimeNow } from '@/models/ChatMessage'

/** The server's time as the tables keep it. Nothing for what is no time. */
export function readTime(time: unknown): string | undefined {
  const seconds = Number(time)
  return formatChineseDate(seconds > 0 ? new Date(seconds * 1000) : DateUtil.parse(String(time)))
}

/** A frame with an odd time must not be lost: then it was sent now. */
export const frameTime = ({ send_tm }: { send_tm?: unknown }) => readTime(send_tm) ?? chatTimeNow()
