import { useRef } from 'react'

/** Leaves out a call while the one before is still at work: what a server takes once must not be sent twice. */
export function useOneAtATime(work: () => Promise<void>) {
  const isRunning = useRef(false)
  return async () => {
    if (isRunning.current) return
    isRunning.current = true
    try {
      await work()
    } finally {
      isRunning.current = false
    }
  }
}
