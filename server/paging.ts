import type { Call } from './call.ts'

const mostEntries = 100
const usualEntries = 20

/**
 * The window that a caller asks for. Callers count in different ways (0–20, 21–40; 0–19, 20–39; 20–20): rounded outward to
 * tens, each of them gets whole pages without gaps.
 */
export function pageOf<T>(call: Call, list: readonly T[]): readonly T[] {
  if (!call.has('range_begin') && !call.has('range_end')) return list
  const begin = Math.max(0, Math.floor((call.optionalNumber('range_begin') ?? 0) / 10) * 10)
  const end = Math.ceil((call.optionalNumber('range_end') ?? 0) / 10) * 10
  return list.slice(begin, end > begin ? Math.min(end, begin + mostEntries) : begin + usualEntries)
}
