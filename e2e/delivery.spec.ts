import { expect, logIn, pickPhotos, tap, test, topPage } from './journey.ts'

test('a photographer sends photos to be chosen from, and finds an old album by its customer', async ({
  page,
  server,
}) => {
  const { orders, accounts } = server.store.tables
  await page.addInitScript(() => localStorage.removeItem('START_POSTER_IMAGE'))
  await page.goto('/')
  await logIn(page, '12000000201')
  await tap(page, '摄影计划')
  await page.getByRole('tab', { name: '云选片' }).click()
  const chip = (name: string) => page.getByRole('button', { name: new RegExp(`^\\d+\\s*${name}$`) })
  await chip('待发片').click()
  await expect(chip('选片中')).toHaveText(/^3/)
  const row = page.getByRole('article').filter({ hasText: '小鱼', visible: true })
  await row.getByRole('button', { name: '待发片' }).click()
  await page.getByRole('button', { name: '在线选片' }).click()
  await pickPhotos(page, '添加原片', ['a', 'b', 'c'])
  await tap(page, '推荐精修')
  await tap(page, '确认发送')
  await expect(page.getByRole('alert')).toHaveText('上传原片成功')
  await expect(chip('选片中')).toHaveText(/^4/)
  await expect(row).toBeHidden()
  await chip('选片中').click()
  await expect(row).toHaveCount(2)

  const albums = server.relations.ordersAsPhotographer('100000201').filter(({ status }) => status === '16')
  const oldest = albums.reduce((one, other) => (one.beginsAt < other.beginsAt ? one : other))
  const { nickname = '' } = accounts.get(orders.get(oldest.id)?.customer ?? '') ?? {}
  await tap(page, '精修相册管理')
  await topPage(page).getByRole('searchbox').fill(nickname)
  await topPage(page).getByRole('button', { name: nickname }).last().click()
  await expect(topPage(page).getByText(/^精修\d+张/)).toBeVisible()
})
