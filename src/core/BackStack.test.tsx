/*
 * Drives a `BackStack` with a mere page count: `show` sets and reports it, and each user Back
 * lowers it by one.
 */
import { expect, it, vi } from 'vitest'
import { BackStack } from './BackStack'

it('closes one page at each Back, also with more pages than the history has entries, and after all were closed at once', async () => {
  let pages = 0
  const show = (count: number) => {
    pages = count
    backs.follow(count)
  }
  const backs: BackStack = new BackStack(() => show(pages - 1))
  backs.start()
  const settled = (depth: number) => vi.waitFor(() => expect(window.history.state?.depth ?? 0).toBe(depth))

  for (let count = 1; count <= 70; count++) show(count)
  await settled(40)
  for (let left = 69; left >= 0; left--) {
    window.history.back()
    await vi.waitFor(() => expect(pages).toBe(left))
    // While 40 or more pages are left, the history returns to 40 entries after each Back; below
    // that it shrinks with the pages.
    await settled(Math.min(left, 40))
  }

  show(70)
  await settled(40)
  show(0)
  await settled(0)
  show(1)
  await settled(1)
  window.history.back()
  await vi.waitFor(() => expect(pages).toBe(0))
})
