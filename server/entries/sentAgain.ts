import { minute } from '../clock.ts'
import type { Ground } from '../ground.ts'

/** So long a phone may go on sending a text whose answer was lost. */
const patience = 10 * minute

/**
 * What somebody has written before, word for word, and which still stands: then it was sent again, and the first answer holds.
 */
export function sentAgain<Written>(
  { clock }: Ground,
  written: readonly Written[],
  { at, isSame }: { at: (one: Written) => number; isSame: (one: Written) => boolean },
): Written | undefined {
  const since = clock.now() - patience
  return written.find((one) => at(one) >= since && isSame(one))
}
