/*
 * Books a shoot from a forwarded link and follows the order to the cashier, to the group chat and
 * into the lists of both sides. The first test interrupts the payment in several ways and counts
 * the orders on the server, to show that repeated attempts do not book twice. The second begins as
 * a guest, then uses a separate browser context for the photographer, so that both stay logged in
 * at once. The order found on the server ties the two halves together.
 */
import { bookLastDay, expect, goToCashier, isOpen, logIn, openShootDay, sendLogin, test, topPage } from './journey.ts'

/**
 * The u of this link is the user who forwarded it: the second test finds it again as the sharer of
 * the order.
 */
const series = '/?u=100000301&c=100000201&t=5&d=s1007'

test('a customer who leaves the cashier can pay again, and has paid even if the cashier closes without an answer', async ({
  page,
  server,
}) => {
  const { orders } = server.store.tables
  // Orders exist before the test, so the check at its end compares with this count.
  const before = orders.all().length
  await page.goto(series)
  await sendLogin(page)
  await bookLastDay(page)
  await goToCashier(page)
  await page.goBack()
  await isOpen(page, '/paymentFailure')
  await page.getByRole('button', { name: '重新支付' }).click()
  await goToCashier(page)

  // The same package and time again are the same order.
  await page.goto(series)
  await bookLastDay(page)
  const cashier = await goToCashier(page)
  await cashier.getByRole('button', { name: '付款后直接离开' }).click()
  await isOpen(page, '/paymentSuccess')
  // The customer went through the booking twice and reached the cashier three times, yet there is
  // just one order more.
  expect(orders.all()).toHaveLength(before + 1)
  await topPage(page).getByRole('button', { name: '返回' }).click()
  await isOpen(page, '/seriesDetailPage')
})

test('a guest books a shoot, the photographer opens its group, and after the shoot both find it in their lists', async ({
  page,
  server,
  browser,
}) => {
  await page.goto(series)
  await page.getByRole('button', { name: '随便逛逛' }).click()
  await isOpen(page, '/seriesDetailPage')
  await topPage(page).getByRole('button', { name: '立刻预订', exact: true }).click()
  // The login comes in the middle of the booking, which then goes on where it was: the series is
  // not opened again.
  await sendLogin(page, '12000000306')
  await bookLastDay(page)
  await goToCashier(page)
  await page.goBack()
  await isOpen(page, '/paymentFailure')
  await page.getByRole('button', { name: '重新支付' }).click()
  const cashier = await goToCashier(page)
  await cashier.getByRole('button', { name: '确认付款' }).click()
  await isOpen(page, '/paymentSuccess')
  // Orders with another status may belong to this customer, too. The paid one is at '5'.
  const order = server.relations.ordersAsCustomer('100000306').find(({ status }) => status === '5')
  if (!order) throw new Error('Nothing was booked')
  // The link brings the newcomer the discount, and its sender the cashback.
  expect(order).toMatchObject({ activity: '4', sharer: '100000301' })

  // browser.newPage() creates a context of its own, so this login does not replace the cookies of
  // the customer.
  const photographer = await browser.newPage()
  await photographer.goto('/')
  await logIn(photographer, '12000000201')
  await openShootDay(photographer, order)
  // Used in two tabs of the plan page: the locator is looked up anew each time, and visible leaves
  // out rows of a hidden tab.
  const shoot = photographer.getByRole('article').filter({ hasText: '方圆', visible: true })
  await shoot.getByRole('button', { name: '创建群聊' }).click()
  // A new phone fetches its chats first: with two busy cores, that takes more than twenty seconds.
  await isOpen(photographer, '/chatPage', 60_000)
  expect(server.groups.ofOrder(order.id)?.members).toEqual(['100000201', '100000306'])
  await photographer.goBack()
  // Wait until the chat page is gone, since the row to check lies beneath it.
  await expect(photographer.locator('[data-route="/chatPage"]')).toHaveCount(0)
  await expect(shoot.getByRole('button', { name: '打开群聊' })).toBeVisible()

  await photographer.getByRole('tab', { name: '云选片' }).click()
  // The shoot has not taken place yet, so it is missing here. The call to the clock below makes it
  // appear.
  await expect(shoot).toBeHidden()
  await page.request.post('/outside/clock/', { data: { order_id: order.id } })
  // The latest shoot is the last row, and a list draws only rows near the screen.
  await photographer.mouse.move(180, 400)
  // Each try scrolls 600 pixels further and gives the list half a second to draw the row.
  await expect(async () => {
    await photographer.mouse.wheel(0, 600)
    await expect(shoot).toBeVisible({ timeout: 500 })
  }).toPass()
  await page.goto('/')
  await page.getByRole('button', { name: '摄影计划' }).click()
  await expect(page.getByText('待发片')).toBeVisible()
})
