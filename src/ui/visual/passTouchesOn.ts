const types = ['touchmove', 'touchend', 'touchcancel'] as const

/** What stood around each element when a finger came down on it, from the inside out. */
const surroundings = new WeakMap<EventTarget, EventTarget[]>()

const watch = (event: TouchEvent) => {
  const { target } = event
  if (!target) return
  surroundings.set(target, event.composedPath())
  for (const type of types) target.addEventListener(type, passOn as EventListener, { passive: false })
}

function passOn(event: TouchEvent) {
  const { target, type, cancelable } = event
  if (!(target instanceof Node) || target.isConnected) return
  const heir = surroundings.get(target)?.find((other) => other instanceof Node && other.isConnected)
  const [touches, targetTouches, changedTouches] = [event.touches, event.targetTouches, event.changedTouches].map(
    (list) => [...list],
  )
  const copy = new TouchEvent(type, { bubbles: true, cancelable, touches, targetTouches, changedTouches })
  heir?.dispatchEvent(copy)
  if (copy.defaultPrevented) event.preventDefault()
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
