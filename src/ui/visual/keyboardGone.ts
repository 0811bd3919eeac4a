import { closeKeyboard } from '@/platform/closeKeyboard'

/** Wait no longer for the keyboard to close, in milliseconds. */
const longest = 1000

/** Closes the phone's keyboard. Resolves when the page around the element has its whole height again: at once if it had. */
export async function keyboardGone(element: Element | null): Promise<void> {
  closeKeyboard()
  const isShown = () => element && Number.parseFloat(getComputedStyle(element).getPropertyValue('--keyboard-shown')) > 0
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
