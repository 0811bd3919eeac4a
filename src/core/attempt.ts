import { AppLogger } from './AppLogger'

/** Runs a step that the others can do without: a failure is logged, and they go on. */
export async function attempt(step: string, run: () => unknown) {
  try {
    await run()
  } catch (error) {
    AppLogger.error(error, step)
  }
}
