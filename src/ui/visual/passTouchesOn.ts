/** Watches the element on which a finger has come down until it is lifted. */
function watch(start: TouchEvent) {
  const { target } = start
  if (!(target instanceof Node) || start.targetTouches.length > 1) return
  const around = start.composedPath()
  const lifted = new AbortController()
  const passOn = (event: TouchEvent) => {
    if (event.targetTouches.length === 0) lifted.abort()
    if (target.isConnected) return
    const [touches, targetTouches, changedTouches] = [event.touches, event.targetTouches, event.changedTouches].map(
      (list) => [...list],
    )
    const points = { touches, targetTouches, changedTouches }
    const copy = new TouchEvent(event.type, { bubbles: true, cancelable: event.cancelable, ...points })
    around.find((other) => other instanceof Node && other.isConnected)?.dispatchEvent(copy)
    if (copy.defaultPrevented) event.preventDefault()
  }
  for (const type of ['touchmove', 'touchend', 'touchcancel'] as const) {
    target.addEventListener(type, passOn as EventListener, { passive: false, signal: lifted.signal })
  }
}

/**
 * A finger belongs to the element on which it came down. Once that has left the page, as a spinner does for the content,
 * nobody around it hears of the finger any more: a swipe would stop half way, and stay there. So from then on its touches
 * are told where the element was.
 */
export function passTouchesOn(): () => void {
  window.addEventListener('touchstart', watch, { capture: true, passive: true })
  return () => window.removeEventListener('touchstart', watch, { capture: true })
}
