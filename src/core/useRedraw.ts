import { useReducer } from 'react'

/** Draws a view anew whose records have been changed in place: React cannot see that. */
export function useRedraw(): () => void {
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  return redraw
}
