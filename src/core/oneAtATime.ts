/**
 * Runs a task unless the one before is still at work: a second tap must neither send twice nor open a page twice, however
 * slow the line is. Tasks for different keys do not hold each other up.
 */
export function oneAtATime() {
  const running = new Set<unknown>()
  return async (task: () => unknown, key?: unknown): Promise<void> => {
    if (running.has(key)) return
    running.add(key)
    try {
      await task()
    } finally {
      running.delete(key)
    }
  }
}
