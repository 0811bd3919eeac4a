import { AppLogger } from './AppLogger'

/** Runs a step that the others can do without: a failure is logged, and they go on. It gives what the step has given. */
export async function attempt<Result>(step: string, run: () => Result): Promise<Awaited<Result> | undefined> {
  try {
    return await run()
  } catch (error) {
    AppLogger.error(error, step)
  }
}
