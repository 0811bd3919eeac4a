import type { CDPSession } from 'playwright'

/** How long the page's main thread was busy while `run` ran, in milliseconds. */
export async function busyTime(session: CDPSession, run: () => Promise<unknown>): Promise<number> {
  const total = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
  }
  const before = await total()
  await run()
  return (await total()) - before
}
