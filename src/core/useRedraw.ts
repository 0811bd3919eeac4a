import { useReducer } from 'react'

/** Redraws a view whose records were changed in place, which React cannot see. */
export function useRedraw(): () => void {
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  return redraw
}
