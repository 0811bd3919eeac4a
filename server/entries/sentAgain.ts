import { minute } from '../clock.ts'
import type { Ground } from '../ground.ts'

/** How long a phone may repeat a request whose answer was lost. */
const patience = 10 * minute

/**
 * Recognizes a retry: finds the same text among what the user has written in the last minutes. The caller then repeats the first answer.
 */
export function sentAgain<Written>(
  { clock }: Ground,
  written: readonly Written[],
  { at, isSame }: { at: (one: Written) => number; isSame: (one: Written) => boolean },
): Written | undefined {
  const since = clock.now() - patience
  return written.find((one) => at(one) >= since && isSame(one))
}
