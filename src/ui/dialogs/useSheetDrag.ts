import { useDrag } from '@use-gesture/react'
import { useRef } from 'react'

/** In pixels per millisecond. Above this speed it is a fling, and only its direction counts. */
const flingSpeed = 0.7

/** Whether a sheet closes when it is released. `openness`: 1 fully open, 0 below the screen. `speed`: positive downwards. */
const closesWhenLetGo = (openness: number, speed: number) => (Math.abs(speed) > flingSpeed ? speed > 0 : openness < 0.5)

/** Whether an element between the finger and the sheet is scrolled down: then it scrolls back first. */
function isScrolled(target: EventTarget | null, sheet: HTMLElement) {
  for (let element = target as HTMLElement | null; element; element = element.parentElement) {
    if (element.scrollTop > 0) return true
    if (element === sheet) return false
  }
  return false
}

/** Lets a sheet follow the finger downwards, and close or spring back. See `--pulled` in OverlayFrame. */
export function useSheetDrag(close: () => void) {
  const ref = useRef<HTMLDivElement>(null)
  useDrag(
    ({
      first,
      last,
      event,
      movement: [, distance],
      velocity: [, speed],
      direction: [, direction],
      cancel,
      canceled,
    }) => {
      const sheet = ref.current
      const frame = sheet?.parentElement
      if (!sheet || !frame || canceled) return
      if (first && (distance < 0 || isScrolled(event.target, sheet))) {
        cancel()
        return
      }
      if (event.cancelable) event.preventDefault()
      const pulled = Math.max(0, distance / sheet.offsetHeight)
      frame.style.setProperty('--pulled', `${pulled}`)
      frame.toggleAttribute('data-pulled', !last)
      if (last && closesWhenLetGo(1 - pulled, speed * direction)) close()
    },
    {
      target: ref,
      axis: 'y',
      threshold: 3,
      // Touch only: after a drag with the mouse, the browser would click on what lies under it.
      enabled: 'ontouchstart' in window,
      pointer: { touch: true },
      eventOptions: { passive: false },
    },
  )
  return ref
}
