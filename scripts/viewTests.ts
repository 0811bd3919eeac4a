import { afterEach, expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'

// All files of tests share one browser: each begins on a phone where nobody has signed in.
for (const { name = '' } of await cookieStore.getAll()) await cookieStore.delete(name)
localStorage.clear()

// A busy machine looks up too late for a message that goes after two seconds.
const style = document.createElement('style')
style.textContent = "body > [role='alert'] { animation-delay: 0s, 30s !important }"
document.head.append(style)
afterEach(() => {
  for (const toast of document.querySelectorAll("body > [role='alert']")) toast.remove()
})

/**
 * A test taps earlier than a finger would: when a sheet that closes still shows the same button, or so soon that the app takes two
 * taps for a double one. So each tap waits until its button stands alone and has rested, and until the place has.
 */
const buttonRest = 1050
const placeRest = 350
const near = 30

// Some tests bring a clock of their own.
const now = performance.now.bind(performance)
const wait = setTimeout
const tapped = new WeakMap<Element, number>()
let last = { x: 0, y: 0, time: -placeRest }

const buttonOf = (element: Element) => element.closest('button') ?? element

window.addEventListener(
  'click',
  ({ target, clientX: x, clientY: y }) => {
    last = { x, y, time: now() }
    if (target instanceof Element) tapped.set(buttonOf(target), last.time)
  },
  { capture: true },
)

function restLeft(element: Element) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const isNear = Math.hypot(left + width / 2 - last.x, top + height / 2 - last.y) < near
  const buttonEnd = (tapped.get(buttonOf(element)) ?? -buttonRest) + buttonRest
  return Math.max(buttonEnd, isNear ? last.time + placeRest : 0) - now()
}

const locators: Pick<Locator, 'click'> = Object.getPrototypeOf(page.getByRole('button'))
const { click } = locators
locators.click = async function (this: Locator, options) {
  // What never comes is better told by the tap itself.
  await expect
    .poll(() => this.elements().length)
    .toBe(1)
    .catch(() => {})
  const [element] = this.elements()
  const rest = element ? restLeft(element) : 0
  if (rest > 0) await new Promise((resolve) => wait(resolve, rest))
  return click.call(this, options)
}
