import { readBatch } from '../readBatch'

/** The longest task that blocks the page while 200 messages come in, in milliseconds. 0: all are below 50. */
export async function longestTask(): Promise<number> {
  let longest = 0
  const observer = new PerformanceObserver((tasks) => {
    for (const { duration } of tasks.getEntries()) longest = Math.max(longest, duration)
  })
  await readBatch(200, async (read) => {
    observer.observe({ type: 'longtask' })
    await read()
    // The last task is reported after its end.
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  })
  observer.disconnect()
  return longest
}
