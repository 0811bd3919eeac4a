/**
 * Runs a task unless the one before is still at work: a second tap must neither send twice nor open a page twice, however
 * slow the line is.
 */
export function oneAtATime() {
  let isRunning = false
  return async (task: () => unknown): Promise<void> => {
    if (isRunning) return
    isRunning = true
    try {
      await task()
    } finally {
      isRunning = false
    }
  }
}
