import { navigator } from '@/core/navigator'

/** Two taps are one double tap within this time, in ms, and this distance, in real pixels. */
const longest = 350
const farthest = 30

/**
 * The first half of a double tap may open or close a page. The second half would then hit whatever the other page has at
 * that place. Returns the way to end it.
 */
export function ignoreSecondTaps() {
  let before = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY, page: navigator.top?.key }
  const listen = (event: MouseEvent) => {
    const tap = { x: event.clientX, y: event.clientY, time: event.timeStamp, page: navigator.top?.key }
    const isSecond = tap.time - before.time < longest && Math.hypot(tap.x - before.x, tap.y - before.y) < farthest
    if (isSecond && tap.page !== before.page) {
      event.stopPropagation()
      event.preventDefault()
    }
    before = tap
  }
  window.addEventListener('click', listen, { capture: true })
  return () => window.removeEventListener('click', listen, { capture: true })
}
