import { afterEach, expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { keepMessages, takesTap } from './testedPage.ts'

// All files of tests share one browser: each begins on a phone where nobody has signed in.
for (const { name = '' } of await cookieStore.getAll()) await cookieStore.delete(name)
localStorage.clear()

keepMessages()
afterEach(() => {
  for (const toast of document.querySelectorAll("body > [role='alert']")) toast.remove()
})

const locators: Pick<Locator, 'click'> = Object.getPrototypeOf(page.getByRole('button'))
const { click } = locators
locators.click = async function (this: Locator, options) {
  // What never comes is better told by the tap itself.
  await expect
    .poll(() => takesTap(this.elements()))
    .toBe(true)
    .catch(() => {})
  return click.call(this, options)
}
