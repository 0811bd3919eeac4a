/** Two taps are one double tap within this time, in ms, and this distance, in real pixels. */
const longest = 300
const farthest = 30

/** Pages, and what lies over them. */
const layers = '[data-route], body > *'

/**
 * Swallows the second click of a double tap when the first one has opened or closed a page, a sheet or a dialog, or has replaced
 * the tapped button. The click would hit whatever lies there now, or close what has just been opened. Returns a function that
 * removes the listener.
 */
export function ignoreSecondTaps() {
  let before = {
    x: 0,
    y: 0,
    time: Number.NEGATIVE_INFINITY,
    target: null as EventTarget | null,
    layer: null as Element | null,
  }
  const listen = (event: MouseEvent) => {
    // Not a tap: a key, or `click()` called by code, such as on a file input.
    if (event.detail === 0) return
    const { target } = event
    const layer = target instanceof Element ? target.closest(layers) : null
    const tap = { x: event.clientX, y: event.clientY, time: event.timeStamp, target, layer }
    const isSecond = tap.time - before.time < longest && Math.hypot(tap.x - before.x, tap.y - before.y) < farthest
    const hasGone = before.target instanceof Element && !before.target.isConnected
    if (isSecond && (hasGone || layer !== before.layer)) {
      event.stopPropagation()
      event.preventDefault()
    }
    before = tap
  }
  window.addEventListener('click', listen, { capture: true })
  return () => window.removeEventListener('click', listen, { capture: true })
}
