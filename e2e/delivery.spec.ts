/*
 * Covers the delivery of photos from both sides. In the first test the photographer sends
 * originals, watches the order move to the next list and searches for an old album. In the second
 * the customer has the page open while the photographer removes photos through plain requests, and
 * a confirmation given for an outdated set has to be refused. Both tests choose their orders from
 * the server's tables, and the second removes orders that would hide the one it needs.
 */
import { expect, logIn, password, pickPhotos, tap, test, topPage } from './journey.ts'

test('a photographer sends photos for the customer to choose from, and finds an old album by its customer', async ({
  page,
  server,
}) => {
  const { orders, accounts } = server.store.tables
  await page.goto('/')
  await logIn(page, '12000000201')
  await tap(page, '摄影计划')
  await page.getByRole('tab', { name: '云选片' }).click()
  // A chip shows its count and then its label, as in '3选片中'. The pattern covers the whole name, so
  // longer names do not match.
  const chip = (name: string) => page.getByRole('button', { name: new RegExp(`^\\d+\\s*${name}$`) })
  await chip('待发片').click()
  await expect(chip('选片中')).toHaveText(/^3/)
  const row = page.getByRole('article').filter({ hasText: '小鱼', visible: true })
  await row.getByRole('button', { name: '待发片' }).click()
  await page.getByRole('button', { name: '在线选片' }).click()
  await pickPhotos(page, '添加原片', ['a', 'b', 'c'])
  await tap(page, '推荐精修')
  // Three photos are fewer than the package includes, so the app asks before it goes on.
  await expect(page.getByText(/^套餐含\d+张原片，目前共3张/)).toBeVisible()
  await page.getByRole('button', { name: '继续' }).click()
  await tap(page, '确认发送')
  await expect(page.getByRole('alert')).toHaveText('上传原片成功')
  await expect(row).toBeHidden()
  await chip('选片中').click()
  await expect(chip('选片中')).toHaveText(/^4/)
  // One order of this customer was in this list already, and the one just sent joins it.
  await expect(row).toHaveCount(2)

  const albums = server.relations.ordersAsPhotographer('100000201').filter(({ status }) => status === '16')
  // Keeps whichever begins earlier. Without a start value, reduce throws on an empty list, so the
  // data must hold at least one album.
  const oldest = albums.reduce((one, other) => (one.beginsAt < other.beginsAt ? one : other))
  const { nickname = '' } = accounts.get(orders.get(oldest.id)?.customer ?? '') ?? {}
  await tap(page, '精修相册管理')
  await topPage(page).getByRole('searchbox').fill(nickname)
  // The customer may have several albums, and the last match is taken.
  await topPage(page).getByRole('button', { name: nickname }).last().click()
  await expect(topPage(page).getByText(/^精修\d+张/)).toBeVisible()
})

test('a customer sees at once which photos the photographer removes, and accepts only what was on the screen', async ({
  page,
  server,
  request: photographer,
}) => {
  // This request context has its own cookies, so the photographer's login leaves the customer's
  // page logged in.
  await photographer.post('/usr/login/', { data: { username: '12000000201', status: '0', password } })
  const { orders, bookings } = server.store.tables
  const mine = server.relations.ordersAsCustomer('100000301')
  const refinedOf = (id: string) => server.relations.photosOf(id).filter(({ kind }) => kind === 'refined')
  // The customer has to confirm only if fewer photos came than were chosen.
  const order = mine.find(({ id, status }) => status === '11' && refinedOf(id).length < 10)
  if (!order) throw new Error('Nothing to receive')
  // The tab shows the next order only: remove the others.
  for (const { id, status } of mine)
    if (id !== order.id && ['1', '3', '5', '6', '8', '10', '11', '12'].includes(status)) orders.remove(id)
  // This list is taken before the removals and does not change with them: places 0, 1 and 2 still
  // mean the first three photos.
  const photos = refinedOf(order.id)
  const takeBack = (place: number) =>
    photographer.delete('/orders/upload_refine/', {
      data: { order_id: order.id, img_url: photos[place]?.picture.url },
    })
  const shows = (count: number) => expect(topPage(page).getByText(`精修${count}张`)).toBeVisible()

  await page.goto('/')
  await logIn(page)
  await tap(page, '摄影计划')
  await tap(page, bookings.get(order.id)?.form.title ?? '')
  await shows(photos.length)
  // The first removal sends a card, the second one the same card again: both have to update the page.
  for (const place of [0, 1]) {
    await takeBack(place)
    // With five photos, the page must show four after place 0 and three after place 1.
    await shows(photos.length - place - 1)
  }
  await tap(page, '确认')
  // The question is already on the screen when the third photo goes, so the customer agrees to a
  // set that no longer exists. The answer is an alert, and the order stays at '11'.
  await takeBack(2)
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('alert')).toHaveText('摄影师刚刚更改了照片，请看过后重新确认')
  await shows(photos.length - 3)
  expect(orders.get(order.id)?.status).toBe('11')
  const agree = page.getByRole('button', { name: '确定' })
  // The old question has to be gone, or the click below could hit it instead of the new one.
  await expect(agree).toHaveCount(0)
  await tap(page, '确认')
  await agree.click()
  await expect.poll(() => orders.get(order.id)?.status).toBe('13')
})
