/*
 * Drives a carousel of three pictures by hand: each picture counts as loaded only when the test
 * calls its stored `onSettled`. It stands in a real page stack, because a carousel turns only on a
 * page that has arrived and is seen.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { PageStack } from './AppPageRoute'
import { Carousel } from './Carousel'

/** The `onSettled` of each picture that has been asked for. */
let settle: Record<number, () => void>

function Pictures() {
  return (
    <Carousel
      count={3}
      turnTime={50}
      labelOf={(place) => `${place + 1}`}
      onTap={() => {}}
      buildPicture={(place, onSettled) => {
        settle[place] = onSettled
        return <span>picture {place}</span>
      }}
    />
  )
}

beforeEach(async () => {
  settle = {}
  const look = { page: <Pictures />, transition: PageRouteType.fade, duration: 0 }
  navigator.start(() => look, RouteTable.mainTabPage)
  await render(<PageStack />)
})

/**
 * Counts the dots after the marked one: 2 at the first picture, 1 at the second.
 */
const shown = () => document.querySelector('[data-on]')?.parentElement?.querySelectorAll('[data-on] ~ *').length
/**
 * Long enough for several turns of 50 ms, so a carousel that stands still is being held back.
 */
const turns = () => new Promise((resolve) => setTimeout(resolve, 200))

it('moves on only when the present picture and the next are loaded', async () => {
  await expect.element(page.getByText('picture 0')).toBeVisible()
  expect(Object.keys(settle)).toEqual(['0'])
  settle[0]?.()
  await expect.poll(() => Object.keys(settle)).toEqual(['0', '1'])
  await turns()
  expect(shown()).toBe(2)
  settle[1]?.()
  await expect.poll(shown).toBe(1)
  // Picture 2 is never settled, so the second picture stays.
  await turns()
  expect(shown()).toBe(1)
})
