/** A timeout: a measurement may wait for an element that the app no longer has. */
export async function inTime<T>(run: Promise<T>, minutes = 12): Promise<T> {
  let timer: NodeJS.Timeout | undefined
  const end = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Not at its end after ${minutes} minutes`)), minutes * 60_000)
  })
  return Promise.race([run, end]).finally(() => clearTimeout(timer))
}
