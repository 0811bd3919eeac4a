import { type Caller, callers, nextOf } from './callers.ts'

const serverItself: Caller = { address: '', name: '' }

/* Work for Node's thread pool: four threads, which also read files. Long jobs get two of them, short ones two. */
export const longWork = inTurn(2)
export const shortWork = inTurn(2)

/** Makes a fair queue, which runs at most `atOnce` tasks at a time. */
export function inTurn(atOnce: number) {
  const waiting: { caller: Caller; begin: () => void }[] = []
  const running: Caller[] = []

  const beginNext = () => {
    const next = nextOf(waiting, running)
    if (!next) return
    waiting.splice(waiting.indexOf(next), 1)
    running.push(next.caller)
    next.begin()
  }

  return async <T>(task: () => Promise<T>): Promise<T> => {
    const caller = callers.getStore() ?? serverItself
    await new Promise<void>((begin) => {
      waiting.push({ caller, begin })
      if (running.length < atOnce) beginNext()
    })
    try {
      return await task()
    } finally {
      // Choose the next task while this caller still counts as busy. With one task at a time, the caller's next one would else come before
      // those of others.
      beginNext()
      running.splice(running.indexOf(caller), 1)
    }
  }
}
