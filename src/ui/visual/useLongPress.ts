import { useRef } from 'react'

const patience = 500
/** A finger is never quite still. */
const tremor = 10

/** Lifting the finger may end in a click on what has opened under it, and that would close at once. */
function ignoreClick() {
  const next = new AbortController()
  const options = { capture: true, signal: next.signal }
  window.addEventListener('click', (event) => event.stopPropagation(), options)
  window.addEventListener('pointerdown', () => next.abort(), options)
}

/** Handlers for something that is held, not tapped. */
export function useLongPress(onHeld: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const start = useRef({ x: 0, y: 0 })
  const end = () => clearTimeout(timer.current)
  return {
    onPointerDown({ clientX: x, clientY: y }: React.PointerEvent) {
      start.current = { x, y }
      end()
      timer.current = setTimeout(() => {
        ignoreClick()
        onHeld()
      }, patience)
    },
    onPointerMove({ clientX, clientY }: React.PointerEvent) {
      if (Math.hypot(clientX - start.current.x, clientY - start.current.y) > tremor) end()
    },
    onPointerUp: end,
    onPointerCancel: end,
    // The phone's own menu for what is held.
    onContextMenu: (event: React.MouseEvent) => event.preventDefault(),
  }
}
