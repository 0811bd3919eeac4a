import type { Call } from './call.ts'
import { flag } from './records/values.ts'

const mostEntries = 100
const usualEntries = 20
/** Whoever asks for no window means a short list, as that of a photographer's services. */
const mostAtOnce = 500

/**
 * The window that a caller asks for. Callers count in different ways (0–20, 21–40; 0–19, 20–39; 20–20): rounded outward to
 * tens, each of them gets whole pages without gaps. A list that is made while it is read is made no further than that.
 *
 * The answer also tells whether more follows, so that nobody asks in vain. Whoever sends `overlap` gets the entry before the
 * window, too: if it is not the one he knows, others have moved up, and he has missed some.
 */
export function pageOf<T>(call: Call, list: Iterable<T>): readonly T[] {
  const isWhole = !call.has('range_begin') && !call.has('range_end')
  const begin = Math.max(0, Math.floor((call.optionalNumber('range_begin') ?? 0) / 10) * 10)
  const wanted = Math.ceil((call.optionalNumber('range_end') ?? 0) / 10) * 10
  const usualEnd = wanted > begin ? Math.min(wanted, begin + mostEntries) : begin + usualEntries
  const end = isWhole ? mostAtOnce : usualEnd
  const overlap = call.has('overlap') && begin > 0
  const first: T[] = []
  for (const entry of list) {
    if (first.push(entry) > end) break
  }
  call.answerKeys = { has_more: flag(first.length > end), ...(overlap && { overlap: flag(true) }) }
  return first.slice(overlap ? begin - 1 : begin, end)
}
