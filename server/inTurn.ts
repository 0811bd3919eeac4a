import { type Caller, callers, nextOf } from './callers.ts'

const nobody: Caller = { address: '', name: '' }

/*
 * For what keeps a thread busy. There are four, and files are read with them, too. What takes a moment does not wait for what takes
 * a second.
 */
export const longWork = inTurn(2)
export const shortWork = inTurn(2)

/** Runs tasks, at most so many at a time. */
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
    const caller = callers.getStore() ?? nobody
    await new Promise<void>((begin) => {
      waiting.push({ caller, begin })
      if (running.length < atOnce) beginNext()
    })
    try {
      return await task()
    } finally {
      // He still counts: where one task runs at a time, his next one would else come before those of others.
      beginNext()
      running.splice(running.indexOf(caller), 1)
    }
  }
}
