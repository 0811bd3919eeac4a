/** Follows one touch from its start until the finger is lifted. */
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
 * Touch events go to the element on which the finger came down. Once that has been removed, such as a spinner that gave way to the
 * content, they no longer reach the elements that were around it: a swipe would stop half way, and stay there. So copies of them
 * are dispatched on the nearest one that is left. Returns a function that removes the listener.
 */
export function passTouchesOn(): () => void {
  window.addEventListener('touchstart', watch, { capture: true, passive: true })
  return () => window.removeEventListener('touchstart', watch, { capture: true })
}
