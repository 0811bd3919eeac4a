/*
 * Opens sheets in a real browser and closes them by touch, by tap or by the returned function.
 * `pull` sends touches with made-up times, so the speed of a finger doesn't depend on how fast the
 * test runs. `onClosed` tells whether the sheet closed by itself, and `afterEach` waits until it
 * has left the page.
 */
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { sendTouch } from '@/ui/sendTouch'
import { showAppBottomSheet } from './AppBottomSheet'

const height = 400

const dialog = page.getByRole('dialog')

beforeAll(() => startTestPage())

afterEach(() => expect.element(dialog).not.toBeInTheDocument())

/** Moves one finger down to the given distances, with `pause` milliseconds between two of them. */
function pull(target: Element, distances: number[], pause: number) {
  const time = (step: number) => 1000 + step * pause
  sendTouch(target, 'touchstart', { time: time(0) })
  for (const [place, distance] of distances.entries()) {
    sendTouch(target, 'touchmove', { y: 300 + distance, time: time(place + 1) })
  }
  sendTouch(target, 'touchend', { y: 300 + (distances.at(-1) ?? 0), time: time(distances.length + 1) })
}

// Shares of the height of 400, then the pause and the expected closings. Shares 0.05 and 0.2 are
// 20 and 80 px: 60 px in 20 ms is a fling, which closes the sheet although it has moved only a
// little. With pauses of 500 ms, the distance decides.
it.each([
  ['stays when let go at 0.6 of its way', [0.2, 0.4], 500, 0],
  ['closes when let go at 0.4 of its way', [0.3, 0.6], 500, 1],
  ['closes when flung down from high above', [0.05, 0.2], 20, 1],
  ['stays when flung up from far below', [0.8, 0.6], 20, 0],
])('%s', async (_, shares, pause, closings) => {
  const onClosed = vi.fn()
  const close = showAppBottomSheet(() => <p style={{ height }}>sheet</p>, { onClosed })
  await expect.element(dialog).toHaveFocus()
  pull(
    page.getByText('sheet').element(),
    shares.map((share) => share * height),
    pause,
  )
  // Has to come before `close()`, which would call `onClosed` itself.
  expect(onClosed).toHaveBeenCalledTimes(closings)
  close()
})

it('fits on the screen, and scrolls before it follows the finger', async () => {
  const onClosed = vi.fn()
  const close = showAppBottomSheet(() => <p style={{ height: 3000 }}>tall</p>, { onClosed })
  await expect.element(dialog).toHaveFocus()
  const content = page.getByText('tall').element()
  const sheet = content.parentElement as HTMLElement
  expect(sheet.offsetHeight).toBeLessThan(window.innerHeight)
  // Starts away from the top, so that the pull has content to scroll back.
  sheet.scrollTop = 500
  pull(content, [300, 600], 500)
  expect(onClosed).not.toHaveBeenCalled()
  close()
})

it('closes by a tap on anything but its buttons', async () => {
  const onClosed = vi.fn()
  showAppBottomSheet(
    () => (
      <div>
        <p style={{ height: 80 }}>text</p>
        <button type="button">button</button>
      </div>
    ),
    { onClosed },
  )
  // The button comes first, while the sheet is still open; the text then closes it.
  await page.getByText('button').click()
  expect(onClosed).not.toHaveBeenCalled()
  await page.getByText('text').click()
  expect(onClosed).toHaveBeenCalledOnce()
})
