import { attempt } from '@/core/attempt'

const pause = 5000

/** Loads code that no page waits for. Tries again after a failure: else the code would be missing until the next start of the app. */
export async function loadSurely<Code extends object>(load: () => Promise<Code>): Promise<Code> {
  for (;;) {
    const code = await attempt('loadSurely', load)
    if (code) return code
    await new Promise((resolve) => setTimeout(resolve, pause))
  }
}
