/*
 * Takes a photographer's series through its life: written in steps, left and resumed, published,
 * then repriced and deleted while a customer has an order for it. The helpers move between the
 * list of own series and the editor, and `stepIs` confirms each arrival by the heading of the page
 * in use. Results are checked on the screen and also in the server's tables, which the tests read
 * directly.
 */
import type { Locator, Page } from '@playwright/test'
import {
  bookLastDay,
  expect,
  fillIn,
  goToCashier,
  isOpen,
  logIn,
  pickPhotos,
  sendLogin,
  tap,
  test,
  topPage,
} from './journey.ts'

const stepIs = (page: Page, title: string) =>
  expect(page.locator('[data-route]:not([inert])').getByRole('heading', { name: title, level: 1 })).toBeVisible()

const openOwnSeries = async (page: Page) => {
  await page.getByRole('navigation').getByRole('button', { name: '我的' }).click()
  await page.getByRole('tab', { name: '预约' }).click()
}

/** Scrolls to a row: a list draws only rows near the screen. */
const scrollTo = (page: Page, row: Locator, way: number) =>
  expect(async () => {
    // The wheel acts on what lies under the mouse, so the mouse goes over the list first. A
    // positive `way` scrolls down, a negative one up, again and again until the row is drawn.
    await page.mouse.move(180, 500)
    await page.mouse.wheel(0, way)
    await expect(row).toBeVisible({ timeout: 500 })
  }).toPass()

/** Goes on with the unfinished series, from its card below all published ones. */
const goOn = async (page: Page, progress: string, title: string) => {
  // The progress is part of the card's name, so finding the card also checks how much was kept: 9%
  // looks for 您目前的进度是9%.
  const card = page.getByRole('button', { name: new RegExp(`您目前的进度是${progress}`) })
  await scrollTo(page, card, 3000)
  await card.click()
  await stepIs(page, title)
}

/** Answers a question of the first step, on the page or pages that it opens. */
async function answer(page: Page, question: string, ...answers: string[]) {
  // Bound only at its start, so the button is found whatever follows the question in its name.
  await tap(page, new RegExp(`^${question}`))
  for (const name of answers) {
    await expect(topPage(page).getByRole('button', { name, exact: true })).toBeVisible()
    await tap(page, name)
  }
  await stepIs(page, '基本信息')
}

test('a photographer leaves the editor of a new series in every way, finds all of it again and publishes it', async ({
  page,
  server,
}) => {
  // Reads the table anew at each call, which lets `expect.poll` watch uploads arrive. While there
  // is no draft of a series it gives an empty list.
  const sent = () => server.store.tables.drafts.all().findLast(({ kind }) => kind === 'series')?.pictures ?? []
  await page.goto('/')
  await logIn(page, '12000000201')
  await openOwnSeries(page)
  await tap(page, '发布我的摄影服务')
  await page.getByRole('button', { name: '发布全新摄影服务' }).click()
  await stepIs(page, '基本信息')
  await fillIn(page, { '所在城市+摄影服务类别+风格特色': '西湖晨雾' })

  // The first way to leave is the back button, with nothing but a title filled in. A reload and
  // 保存并退出 follow further down.
  await page.goBack()
  await goOn(page, '9%', '基本信息')
  await answer(page, '摄影类目', '个人写真')
  await answer(page, '拍摄风格', '日系', '确定')
  await answer(page, '服务地区', '浙江省', '杭州市', '西湖区')
  await answer(page, '拍摄场景', '户外自然')
  await answer(page, '服务形式', '约定地点')
  await tap(page, '下一步')

  // The app is closed while the photos wait for the network.
  await stepIs(page, '风格特点')
  // Keeps what may be there already, such as the limits of `speakPlainly`: other requests still
  // pass through it, and it is put back later.
  const { interfere } = server
  server.interfere = (call, take) => {
    const isPhoto = call.request.method === 'POST' && call.request.url.includes('series_img')
    // Destroying the socket looks like a broken network to the app, not like a refusal by the
    // server.
    if (isPhoto) return void call.request.raw.socket.destroy()
    return interfere ? interfere(call, take) : take()
  }
  await topPage(page).getByRole('textbox').fill('自然光')
  await pickPhotos(page, '添加图片', ['a', 'b'])
  await expect(topPage(page).getByRole('button', { name: /^删除/ })).toHaveCount(2)
  await page.reload()
  await openOwnSeries(page)
  await goOn(page, '18%', '风格特点')
  await expect(topPage(page).getByRole('textbox')).toHaveValue('自然光')
  await expect(topPage(page).getByRole('button', { name: /^删除/ })).toHaveCount(2)
  // Restored only after the reloaded page has shown both photos, which therefore did not come from
  // the server. From here on the uploads can succeed, and must arrive in the order in which they
  // were picked.
  server.interfere = interfere
  await expect.poll(() => sent().map(({ name }) => name)).toEqual(['a.jpg', 'b.jpg'])
  await tap(page, '下一步')

  for (const section of ['造型特点', '取景地介绍', '自我介绍']) {
    await stepIs(page, section)
    await topPage(page).getByRole('textbox').fill(section)
    await pickPhotos(page, '添加图片', ['c'])
    await tap(page, '下一步')
  }
  await stepIs(page, '设置封面')
  await pickPhotos(page, '添加图片', ['d'])
  await tap(page, '下一步')
  await stepIs(page, '套餐设置')
  const item = { 套餐名称: '轻写真', 拍摄小时数: '2', 价格: '599', 精修加片: '1' }
  for (const [label, text] of Object.entries(item)) await topPage(page).getByLabel(label, { exact: true }).fill(text)

  // Leaves with the package half filled in: the counts below are still missing, and the price must
  // be there on return.
  await tap(page, '保存并退出')
  await goOn(page, '64%', '套餐设置')
  await expect(topPage(page).getByLabel('价格', { exact: true })).toHaveValue('599')
  for (const label of ['底片数量', '精修数量', '视频花絮', '服装套系', '拍摄人数']) {
    await topPage(page).getByLabel(label, { exact: true }).fill('1')
  }
  for (const next of ['服务人群', '基本预订设置', '日历设置', '集合地点']) {
    await tap(page, '下一步')
    await stepIs(page, next)
  }
  await tap(page, /^选择集合地点/)
  await fillIn(page, { 请输入地点名称: '断桥' })
  await topPage(page).getByPlaceholder('请输入地点名称').press('Enter')
  await topPage(page).getByRole('button', { name: /^断桥/ }).click()
  await tap(page, '确认集合地')
  await stepIs(page, '集合地点')
  await tap(page, '立刻发布')

  await expect(page.locator('[data-route]')).toHaveCount(1)
  await expect(page.getByText('编辑中')).toBeHidden()
  await scrollTo(page, page.getByText('西湖晨雾'), -3000)
  // The table also holds entries without a `form`, so that is checked before the title is read.
  const published = server.store.tables.entries
    .all()
    .find((entry) => 'form' in entry && entry.form.title === '西湖晨雾')
  expect(published).toMatchObject({ form: { place_name: '断桥', packages: [{ num: 1, basic_price: '599' }] } })
  // The two photos of the interrupted step, a and b, made it into the published series.
  expect(published && 'sections' in published && published.sections.desc).toHaveLength(2)
})

test('an order stays as it was booked when the price changes and the series is deleted', async ({
  page,
  server,
  browser,
}) => {
  await page.goto('/?u=100000301&c=100000201&t=5&d=s1007')
  await sendLogin(page)
  await bookLastDay(page)
  // Looks up the customer's newest order at each call, so the same function serves before and
  // after the payment.
  const booked = () => server.relations.ordersAsCustomer('100000301').toSorted((a, b) => b.createdAt - a.createdAt)[0]
  // Remembers the total before the photographer changes anything.
  const { total } = booked() ?? {}

  // `browser.newPage` brings its own context, so the photographer's login does not replace the
  // customer's.
  const photographer = await browser.newPage()
  await photographer.goto('/')
  await logIn(photographer, '12000000201')
  await openOwnSeries(photographer)
  const card = photographer.getByRole('article').filter({ hasText: '杭州西湖日系胶片写真' })
  const edit = card.getByRole('button', { name: '编辑' })
  await scrollTo(photographer, edit, 400)
  await edit.click()
  const packages = topPage(photographer).getByRole('listitem').filter({ hasText: '套餐设置' })
  await packages.getByRole('button', { name: '编辑' }).click()
  await topPage(photographer).getByLabel('价格', { exact: true }).first().fill('9999')
  await tap(photographer, '保存')
  await stepIs(photographer, '摄影服务编辑')
  await tap(photographer, '立刻发布')
  // Waits until the new price is published; only then is the series deleted, so the order has to
  // withstand both changes.
  await expect(card).toContainText('9999元')
  await edit.click()
  await tap(photographer, '删除')
  await photographer.getByRole('dialog').getByRole('button', { name: '删除' }).click()
  await expect(card).toHaveCount(0)
  await photographer.close()

  const cashier = await goToCashier(page)
  await cashier.getByRole('button', { name: '确认付款' }).click()
  await isOpen(page, '/paymentSuccess')
  // The total is still the one from the booking, although the price became 9999 and the series is
  // gone from the list.
  expect(booked()).toMatchObject({ seriesId: 's1007', status: '5', total })
})
