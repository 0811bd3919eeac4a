import { useRef } from 'react'

const patience = 500
/** A finger may move this far during a long press, in CSS pixels. */
const tremor = 10

/** Swallows the click when the finger is lifted: it may hit what the long press has opened, and close it at once. */
function ignoreClick() {
  const next = new AbortController()
  const options = { capture: true, signal: next.signal }
  window.addEventListener('click', (event) => event.stopPropagation(), options)
  window.addEventListener('pointerdown', () => next.abort(), options)
}

/** Handlers for a long press. */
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
    // No context menu of the browser.
    onContextMenu: (event: React.MouseEvent) => event.preventDefault(),
  }
}
