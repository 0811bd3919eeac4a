import { useEffect, useRef } from 'react'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** A browser's bars take less than this, a keyboard more. */
const leastHeight = 120

const isField = (element: EventTarget | null): element is HTMLElement =>
  element instanceof HTMLElement && element.matches('input, textarea, [contenteditable]')

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

function remember(height: number) {
  if (height >= leastHeight && height > PreferencesStore.getKeyboardHeight()) PreferencesStore.putKeyboardHeight(height)
}

/**
 * Keeps a page above the phone's keyboard: its height stands in `--keyboard`, and the field that is typed in stays in
 * sight. Phones that shrink the page themselves report no keyboard: there only its height is noted, by what the window
 * loses while a field has the focus. `--keyboard-shown` is what it takes at the moment, on either kind of phone.
 */
export function useKeyboard() {
  const ref = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const [element, viewport] = [ref.current, window.visualViewport]
    if (!element || !viewport) return
    let free = windowSize()
    const measure = ({ relatedTarget }: FocusEvent) => {
      // From one field to the next the keyboard stays.
      if (!isField(relatedTarget)) free = windowSize()
    }
    const follow = () => {
      const field = document.activeElement
      const isTyping = isField(field) && element.contains(field)
      const lost = free.width === window.innerWidth ? free.height - window.innerHeight : 0
      if (isTyping) remember(lost)
      const covered = Math.round(window.innerHeight - viewport.height)
      const height = covered < leastHeight || viewport.scale > 1 ? 0 : covered
      element.style.setProperty('--keyboard-shown', `${height || (lost < leastHeight ? 0 : lost)}px`)
      if (element.style.getPropertyValue('--keyboard') === `${height}px`) return
      element.style.setProperty('--keyboard', `${height}px`)
      element.toggleAttribute('data-keyboard', height > 0)
      if (height === 0) return
      remember(height)
      // An iPhone has pushed the whole page up to show the field; it lies right already.
      window.scrollTo(0, 0)
      if (isTyping) field.scrollIntoView({ block: 'nearest' })
    }
    element.addEventListener('focusin', measure)
    viewport.addEventListener('resize', follow)
    return () => {
      element.removeEventListener('focusin', measure)
      viewport.removeEventListener('resize', follow)
    }
  }, [])
  return ref
}
