import { AppLogger } from './AppLogger'

/** Runs a step whose failure must not stop the caller: it is logged, and the result is `undefined`. */
export async function attempt<Result>(step: string, run: () => Result): Promise<Awaited<Result> | undefined> {
  try {
    return await run()
  } catch (error) {
    AppLogger.error(error, step)
  }
}
