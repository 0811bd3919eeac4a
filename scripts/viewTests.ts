import { afterEach, expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { keepMessages, spreadTaps } from './testedPage.ts'

// All test files share one browser: each begins without a login and stored data.
for (const { name = '' } of await cookieStore.getAll()) await cookieStore.delete(name)
localStorage.clear()

spreadTaps()
keepMessages()
afterEach(async () => {
  for (const toast of document.querySelectorAll("body > [role='alert']")) toast.remove()
  // Wait until closing sheets are gone: they are outside of the tested page, and the next test would find them.
  await expect.poll(() => document.querySelectorAll('body > [data-leaving]').length).toBe(0)
})

const locators: Pick<Locator, 'click'> = Object.getPrototypeOf(page.getByRole('button'))
const { click } = locators
/** Waits until there is just one such button: a sheet that is closing may still show the same one. */
locators.click = async function (this: Locator, options) {
  // If it never appears, the click itself gives the better error.
  await expect
    .poll(() => this.elements().length)
    .toBe(1)
    .catch(() => {})
  return click.call(this, options)
}
