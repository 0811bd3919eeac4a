import { useCallback, useRef } from 'react'

/** One function for good that does what the latest drawing says: what takes it need not be drawn anew. */
export function useLatest<Arguments extends unknown[]>(action: (...args: Arguments) => void) {
  const latest = useRef(action)
  latest.current = action
  return useCallback((...args: Arguments) => latest.current(...args), [])
}
