import { useEffect, useRef } from 'react'
import { PreferencesStore } from '@/storage/PreferencesStore'

/** A browser's bars take less than this, a keyboard more. */
const leastHeight = 120

const isField = (element: Element | null): element is HTMLElement =>
  element instanceof HTMLElement && element.matches('input, textarea, [contenteditable]')

/**
 * Keeps a page above the phone's keyboard: its height stands in `--keyboard`, and the field that is typed in stays in
 * sight. Phones that shrink the page themselves report no keyboard, and nothing is to be done.
 */
export function useKeyboard() {
  const ref = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const viewport = window.visualViewport
    if (!viewport) return
    const follow = () => {
      const element = ref.current
      const covered = Math.round(window.innerHeight - viewport.height)
      const height = covered < leastHeight || viewport.scale > 1 ? 0 : covered
      if (!element || element.style.getPropertyValue('--keyboard') === `${height}px`) return
      element.style.setProperty('--keyboard', `${height}px`)
      element.toggleAttribute('data-keyboard', height > 0)
      if (height === 0) return
      if (height > PreferencesStore.getKeyboardHeight()) PreferencesStore.putKeyboardHeight(height)
      // An iPhone has pushed the whole page up to show the field; it lies right already.
      window.scrollTo(0, 0)
      const field = document.activeElement
      if (isField(field) && element.contains(field)) field.scrollIntoView({ block: 'nearest' })
    }
    viewport.addEventListener('resize', follow)
    return () => viewport.removeEventListener('resize', follow)
  }, [])
  return ref
}
