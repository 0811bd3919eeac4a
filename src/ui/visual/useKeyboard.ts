import { useEffect, useRef } from 'react'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** Height in px that tells a keyboard from the browser's own bars, which take less. */
const leastHeight = 120

const isField = (element: EventTarget | null): element is HTMLElement =>
  element instanceof HTMLElement && element.matches('input, textarea, [contenteditable]')

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

function remember(height: number) {
  if (height >= leastHeight && height > PreferencesStore.getKeyboardHeight()) PreferencesStore.putKeyboardHeight(height)
}

/**
 * Keeps a page above the phone's keyboard: `--keyboard` is the height that it covers, and the focused field is scrolled into view.
 * Some browsers shrink the window instead, and report nothing covered. The keyboard's height is then what the window has lost
 * while a field has the focus, and is only remembered. `--keyboard-shown` is the height of the open keyboard in both cases.
 */
export function useKeyboard() {
  const ref = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const [element, viewport] = [ref.current, window.visualViewport]
    if (!element || !viewport) return
    let free = windowSize()
    const measure = ({ relatedTarget }: FocusEvent) => {
      // When the focus moves from one field to the next, the keyboard is open already.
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
      // iOS has scrolled the whole window to show the field, though the page already leaves room for the keyboard.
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
