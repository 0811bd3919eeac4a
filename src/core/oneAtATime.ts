/**
 * Runs a task, or drops it while another one with the same key is still running: on a slow network a second tap must neither send
 * twice nor open a page twice.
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
