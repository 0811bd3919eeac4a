import { closeKeyboard } from '@/platform/closeKeyboard'

/** Wait no longer for the keyboard to close, in milliseconds. */
const longest = 1000

/** Whether the phone's keyboard is open. `element` is a page, a dialog, or anything inside. */
export const hasKeyboard = (element: Element) =>
  Number.parseFloat(getComputedStyle(element).getPropertyValue('--keyboard-shown')) > 0

/** Closes the phone's keyboard. Resolves when the page around the element has its whole height again: at once if it had. */
export async function keyboardGone(element: Element | null): Promise<void> {
  closeKeyboard()
  const isShown = () => element && hasKeyboard(element)
  if (!isShown()) return
  const { visualViewport } = window
  await new Promise<void>((resolve) => {
    const follow = () => isShown() || end()
    const end = () => {
      visualViewport?.removeEventListener('resize', follow)
      clearTimeout(timer)
      // A list that was scrolled to its end takes one more frame to move to its new position.
      requestAnimationFrame(() => setTimeout(resolve))
    }
    const timer = setTimeout(end, longest)
    visualViewport?.addEventListener('resize', follow)
  })
}
