/*
 * Takes one order through its whole course with both users in the browser: accepted, photographed,
 * originals sent, photos chosen, retouched ones delivered and received. After each step the test
 * waits for the new status on the server before the other side goes on, because the two pages work
 * independently. The package is set to small numbers first, so that the extra photos and their
 * price can be calculated. At the end it checks the photographer's share and the downloaded album.
 */
import { readFile } from 'node:fs/promises'
import { expect, logIn, openReceivedOrder, pickPhotos, tap, test, topPage } from './journey.ts'

/**
 * Orders with these statuses count as open. The others of the photographer are removed, so that
 * the lists show this order alone.
 */
const underWay = ['1', '3', '5', '6', '8', '10', '11', '12']

test('a photographer accepts an order and sends photos; the customer chooses and receives them, and the photographer is paid', async ({
  page,
  server,
  browser,
}) => {
  const { orders, bookings } = server.store.tables
  // Remove all other open orders of the photographer.
  const open = server.relations.ordersAsPhotographer('100000201').filter(({ status }) => underWay.includes(status))
  const order = open.find(({ status, customer }) => status === '3' && customer === '100000301')
  // Undefined if the order or its booking is missing, so the one check below covers both.
  const booking = order && bookings.get(order.id)
  if (!booking) throw new Error('No order waits for its photographer')
  for (const { id } of open) if (id !== order.id) orders.remove(id)
  // One retouched photo and four originals are included, and each further retouched one costs
  // 19.9. The sums expected below follow from this.
  bookings.put({
    ...booking,
    item: { ...booking.item, refinement_numbers: '1', negative_numbers: '4', extra_refinement_per_price: '19.9' },
  })
  // The page sends its changes in the background, so the status is polled and not read once.
  const reaches = (status: string) => expect.poll(() => orders.get(order.id)?.status).toBe(status)

  const photographer = await browser.newPage()
  for (const one of [page, photographer]) await one.goto('/')
  await logIn(photographer, '12000000201')
  await openReceivedOrder(photographer, order)
  await tap(photographer, '接单')
  await expect(topPage(photographer)).toHaveAttribute('data-route', '/cameramanOrderListPage')
  await reaches('5')
  await photographer.goBack()
  await photographer.getByRole('tab', { name: '云选片' }).click()

  await logIn(page)
  // Puts the shoot in the past, which the photographer needs before photos can be sent.
  await page.request.post('/outside/clock/', { data: { order_id: order.id } })
  const shoot = photographer.getByRole('article').filter({ hasText: '小鱼' })
  await shoot.getByRole('button', { name: '待发片' }).click()
  await photographer.getByRole('button', { name: '在线选片' }).click()
  // Four are as many as the package includes, so no question about the number comes up.
  await pickPhotos(photographer, '添加原片', ['a', 'b', 'c', 'd'])
  await tap(photographer, '推荐精修')
  await tap(photographer, '选择 c.jpg')
  await tap(photographer, '确认发送')
  await reaches('8')

  // Opens the order from the plan tab. The step has to be on the screen first, which shows that
  // the list has the new status.
  const openShoot = async (step: string) => {
    await page.getByRole('button', { name: '摄影计划' }).click()
    await expect(page.getByText(step)).toBeVisible()
    await tap(page, booking.form.title)
  }
  // The customer leaves the page before the choice is sent.
  await openShoot('待选片')
  // Two chosen, one included: one extra photo for 19.9.
  for (const name of ['c', 'a']) await tap(page, `选择 ${name}.jpg`)
  await expect(topPage(page).getByRole('status')).toContainText('加片1张 费用19.9元')
  await page.reload()
  await openShoot('待选片')
  // Three are chosen now, two of them extra: 2 × 19.9 = 39.8. That works only if c and a survived
  // the reload.
  await tap(page, '选择 b.jpg')
  await expect(topPage(page).getByRole('status')).toContainText('加片2张 费用39.8元')
  await tap(page, '选好了')
  await reaches('10')

  await shoot.getByRole('button', { name: '待精修' }).click()
  await expect(photographer.getByText('待精修（3张）')).toBeVisible()
  await tap(photographer, '发送精修')
  // Two photos for three chosen ones bring up a question. Cancelling it keeps the two, so adding c
  // is enough.
  await pickPhotos(photographer, '添加精修', ['a', 'b'])
  await tap(photographer, '确认发送')
  await expect(photographer.getByText('客户选了3张，精修共2张')).toBeVisible()
  await photographer.getByRole('button', { name: '取消' }).click()
  await pickPhotos(photographer, '添加精修', ['c'])
  await tap(photographer, '确认发送')
  await reaches('11')

  const { ledger } = server
  // Read the balance before the customer confirms: the account may hold money from earlier orders.
  const balance = ledger.holds('balance 100000201')
  await openShoot('待收片')
  await tap(page, '确认')
  await reaches('13')
  // The photographer gets 87 percent here: a total of 10000 adds 8700.
  expect(ledger.holds('balance 100000201') - balance).toBe(Math.round(order.total * 0.87))
  // The evaluation page opens, but the customer looks at the album first.
  await expect(topPage(page)).toHaveAttribute('data-route', '/evaluationPage')
  await page.reload()
  await page.getByRole('button', { name: '摄影计划' }).click()
  await page
    .getByRole('button', { name: /半日约会/ })
    .first()
    .click()
  await topPage(page).getByText('静态图片').click()
  await tap(page, '更多')
  // Wait for the download before the click that starts it, or the event could be missed.
  const album = page.waitForEvent('download')
  await page.getByRole('button', { name: '全部下载' }).click()
  // Read as latin1, each byte becomes one character, so the file names can be found in the binary
  // data. A name may occur more than once, hence the sets.
  const names = (await readFile(await (await album).path())).toString('latin1').match(/[abc]\.jpg/g)
  expect(new Set(names)).toEqual(new Set(['a.jpg', 'b.jpg', 'c.jpg']))
})
