/** Two taps are one double tap within this time, in ms, and this distance, in real pixels. */
const longest = 300
const farthest = 30

/** Pages, and what lies over them. */
const layers = '[data-route], body > *'

/**
 * The first half of a double tap may open or close a page, a sheet, a dialog, or put another button in the place of the one that
 * was tapped. The second half would then hit whatever comes to lie there, or close again what has just been opened. Returns the
 * way to end it.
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
    // No finger: a key, or code that opens a file.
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
