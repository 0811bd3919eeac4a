import { closeKeyboard } from '@/platform/closeKeyboard'

/** No keyboard takes longer to go. */
const longest = 1000

/** Closes the phone's keyboard. Ends when the page around the element has its whole height again: at once if it had. */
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
      // With the next frame, what lay at the end of a list finds its new place.
      requestAnimationFrame(() => setTimeout(resolve))
    }
    const timer = setTimeout(end, longest)
    visualViewport?.addEventListener('resize', follow)
  })
}
