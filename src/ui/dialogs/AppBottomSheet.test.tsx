import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { startTestPage } from '@/core/startTestPage'
import { showAppBottomSheet } from './AppBottomSheet'

const height = 400

const dialog = page.getByRole('dialog')

beforeAll(() => startTestPage())

afterEach(() => expect.element(dialog).not.toBeInTheDocument())

/** Moves one finger down by the given distances, with so many milliseconds between two of them. */
function pull(target: Element, distances: number[], pause: number) {
  let time = 1000
  const send = (type: string, distance: number) => {
    const touches = [new Touch({ identifier: 1, target, clientX: 100, clientY: 300 + distance })]
    const held = type === 'touchend' ? [] : touches
    const event = new TouchEvent(type, {
      bubbles: true,
      cancelable: true,
      touches: held,
      targetTouches: held,
      changedTouches: touches,
    })
    time += pause
    Object.defineProperty(event, 'timeStamp', { value: time })
    target.dispatchEvent(event)
  }
  send('touchstart', 0)
  for (const distance of distances) send('touchmove', distance)
  send('touchend', distances.at(-1) ?? 0)
}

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
  await page.getByText('button').click()
  expect(onClosed).not.toHaveBeenCalled()
  await page.getByText('text').click()
  expect(onClosed).toHaveBeenCalledOnce()
})
