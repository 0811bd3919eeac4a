/*
 * Sends clicks at set times of a faked clock and counts those that get through. Each redraw passes
 * a new `onTap`, so the time of the last accepted tap has to outlast it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { DebouncedTapArea } from './DebouncedTapArea'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance'] })
})

afterEach(() => {
  vi.useRealTimers()
})

// In the third case the taps come at 0, 600 and 1200 ms. The one at 600 is ignored and does not
// start the second anew, so 1200 is accepted.
it.each([
  { name: 'a double tap counts once', pauses: [500], accepted: 1 },
  { name: 'a tap after a second counts', pauses: [1001], accepted: 2 },
  { name: 'the second counts from the last accepted tap', pauses: [600, 600], accepted: 2 },
])('$name, also when the view was drawn anew between', async ({ pauses, accepted }) => {
  const onTap = vi.fn()
  const view = () => <DebouncedTapArea onTap={() => onTap()}>预约</DebouncedTapArea>
  const screen = await render(view())
  const tap = () =>
    screen
      .getByRole('button')
      .element()
      .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  tap()
  for (const pause of pauses) {
    vi.advanceTimersByTime(pause)
    await screen.rerender(view())
    tap()
  }
  expect(onTap).toHaveBeenCalledTimes(accepted)
})
