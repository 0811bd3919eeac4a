import { afterEach, expect } from 'vitest'
import { type Locator, page } from 'vitest/browser'
import { keepMessages, spreadTaps } from './testedPage.ts'

// All files of tests share one browser: each begins on a phone where nobody has signed in.
for (const { name = '' } of await cookieStore.getAll()) await cookieStore.delete(name)
localStorage.clear()

spreadTaps()
keepMessages()
afterEach(async () => {
  for (const toast of document.querySelectorAll("body > [role='alert']")) toast.remove()
  // Sheets stand beside the page, and the next test would meet one that still moves away.
  await expect.poll(() => document.querySelectorAll('body > [data-leaving]').length).toBe(0)
})

const locators: Pick<Locator, 'click'> = Object.getPrototypeOf(page.getByRole('button'))
const { click } = locators
/** A sheet that closes may still show the same button. */
locators.click = async function (this: Locator, options) {
  // What never comes is better told by the tap itself.
  await expect
    .poll(() => this.elements().length)
    .toBe(1)
    .catch(() => {})
  return click.call(this, options)
}
