/*
 * Follows one order from a series link to its payment, with two departures from the cashier on the
 * way. The cashier is a frame inside the page, so `goToCashier` hands back a locator for that
 * frame. The table of orders on the server tells whether repeated visits made more than one order.
 */
import type { Page } from '@playwright/test'
import { expect, logIn, test, topPage } from './journey.ts'

const series = '/?u=100000301&c=100000201&t=5&d=s1007'

/** To the cashier, whose button shows that it stands. */
async function goToCashier(page: Page) {
  const cashier = page.frameLocator('iframe')
  const confirm = page.getByRole('button', { name: /^支付￥/ })
  // The second of two quick taps on one place does not count.
  await expect(async () => {
    // A later round may find the payment sheet open already, and then skips the first button. The
    // press lasts 300 ms, and a round without a visible cashier is repeated as a whole.
    if (!(await confirm.isVisible())) await page.getByRole('button', { name: '现在支付' }).click({ timeout: 1000 })
    await confirm.click({ timeout: 1000, delay: 300 })
    await expect(cashier.getByRole('button', { name: '确认付款' })).toBeVisible({ timeout: 3000 })
  }).toPass()
  return cashier
}

const isOpen = (page: Page, route: string) => expect(page.locator(`[data-route="${route}"]:not([inert])`)).toBeVisible()

async function bookLastDay(page: Page) {
  await isOpen(page, '/seriesDetailPage')
  await topPage(page).getByRole('button', { name: '立刻预订', exact: true }).click()
  await isOpen(page, '/choosePackagePage')
  await topPage(page).getByRole('button', { name: '下个月' }).click()
  // The last day that can still be chosen makes the booking repeatable: the second call picks the
  // same day and so leads to the same order.
  await topPage(page)
    .getByRole('button', { name: /月\d+日$/ })
    .and(page.locator(':enabled'))
    .last()
    .click()
  await topPage(page).getByRole('button', { name: '开始时间' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await topPage(page).getByRole('button', { name: '立刻预订' }).click()
  await isOpen(page, '/orderPaymentDetail')
}

test('who leaves the cashier can pay again, also after a reload, and has paid when he never comes back', async ({
  page,
  server,
}) => {
  const { orders } = server.store.tables
  const before = orders.all().length
  await page.addInitScript(() => localStorage.removeItem('START_POSTER_IMAGE'))
  await page.goto(series)
  await logIn(page)
  await bookLastDay(page)
  await goToCashier(page)
  await page.goBack()
  await isOpen(page, '/paymentFailure')
  await page.getByRole('button', { name: '重新支付' }).click()
  await goToCashier(page)

  // The same choice is the same order.
  await page.goto(series)
  await bookLastDay(page)
  const cashier = await goToCashier(page)
  await cashier.getByRole('button', { name: '付款后直接离开' }).click()
  await isOpen(page, '/paymentSuccess')
  // The cashier was opened three times, yet the table has grown by one.
  expect(orders.all()).toHaveLength(before + 1)
  await topPage(page).getByRole('button', { name: '返回' }).click()
  await isOpen(page, '/seriesDetailPage')
})
