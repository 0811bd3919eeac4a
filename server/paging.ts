import type { Call } from './call.ts'
import { flag } from './records/values.ts'

const mostEntries = 100
const usualEntries = 20
/** For requests without a window: they want a short list whole, such as a photographer's services. */
export const mostAtOnce = 500

/**
 * Cuts out the window of a list that a request asks for. Clients count in different ways (0–20, 21–40; 0–19, 20–39; 20–20), so both ends
 * are rounded outward to tens: each client gets whole pages without gaps. A generator is read no further than needed.
 *
 * `has_more` tells whether more follows. A client that sends `overlap` also gets the entry before the window: if it is another one than on
 * the client's last page, the list has moved up meanwhile, and the client has missed entries.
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
