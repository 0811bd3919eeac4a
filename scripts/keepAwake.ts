/**
 * Node ends, without a word, when nothing but a promise is left to wait for, and Vite's native builder does not count as
 * work that is under way.
 */
export async function keepAwake<Result>(work: Promise<Result>): Promise<Result> {
  const timer = setInterval(() => {}, 1000)
  try {
    return await work
  } finally {
    clearInterval(timer)
  }
}
