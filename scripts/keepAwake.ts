/**
 * Keeps the process running until `work` is done. Node exits silently when only a promise is pending, and Vite's native builder does not
 * keep the event loop alive.
 */
export async function keepAwake<Result>(work: Promise<Result>): Promise<Result> {
  const timer = setInterval(() => {}, 1000)
  try {
    return await work
  } finally {
    clearInterval(timer)
  }
}
