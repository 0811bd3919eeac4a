import { useCallback, useRef } from 'react'

/** A function whose identity never changes, and which calls the latest `action`: components that take it need not redraw. */
export function useLatest<Arguments extends unknown[]>(action: (...args: Arguments) => void) {
  const latest = useRef(action)
  latest.current = action
  return useCallback((...args: Arguments) => latest.current(...args), [])
}
