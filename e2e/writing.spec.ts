import type { Page } from '@playwright/test'
import { Refusal } from '../server/call.ts'
import { Answer } from '../src/agreed/answers.ts'
import { expect, fillIn, logIn, openReceivedOrder, pickPhotos, tap, test, topPage } from './journey.ts'

const fish = '100000301'
const deer = '100000201'

test('an article is published once and complete, though the app closes while it is written, and again while it is sent', async ({
  page,
  server,
}) => {
  const title = page.getByPlaceholder('请填写主标题(必须)')
  const openEditor = async () => {
    await page.getByRole('button', { name: '上传作品' }).click()
    await page.getByRole('button', { name: '发布攻略' }).click()
  }
  await page.goto('/')
  await logIn(page, '12000000201')
  await openEditor()
  await fillIn(page, { '请填写主标题(必须)': '断桥的清晨', 添加内文: '六点以前，桥上没有人。' })
  await pickPhotos(page, '添加图片', ['a', 'b'])
  await expect(page.getByRole('button', { name: '删除 b.jpg' })).toBeVisible()
  await page.reload()
  await openEditor()
  await expect(title).toHaveValue('断桥的清晨')

  // The request of the second photo gets no answer.
  const sent: unknown[] = []
  await page.route('**/works/article_img/', (route) => sent.push(route) === 1 && route.continue())
  const arrived = page.waitForResponse('**/works/article_img/')
  await tap(page, '立刻发布')
  await arrived
  await expect.poll(() => sent.length).toBe(2)
  await page.reload()
  await page.unroute('**/works/article_img/')
  await openEditor()
  const again = page.waitForRequest('**/works/article_img/')
  await tap(page, '立刻发布')
  await again
  await expect(page.getByText('发布成功')).toBeVisible()

  const own = server.relations
    .entriesOf(deer)
    .filter((entry) => entry.kind === 'article' && entry.title === '断桥的清晨')
  expect(own).toHaveLength(1)
  expect(own[0]).toMatchObject({ pictures: [{ name: 'a.jpg' }, { name: 'b.jpg' }] })
  expect(server.relations.looseUploadsOf(deer)).toHaveLength(2)
  await openEditor()
  await expect(title).toHaveValue('')
})

test('a customer rates a shoot with photos, and can read the evaluation by the photographer once both are written', async ({
  page,
  server,
  browser,
}) => {
  const { orders, bookings } = server.store.tables
  const own = server.relations.ordersAsCustomer(fish)
  const order = own.find(({ status, isDeliveredElsewhere }) => status === '13' && isDeliveredElsewhere)
  const series = order && bookings.get(order.id)?.form.title
  if (!series) throw new Error('No shoot to rate')
  // Remove all other orders of both.
  for (const { id } of [...own, ...server.relations.ordersAsPhotographer(deer)]) if (id !== order.id) orders.remove(id)
  const reaches = (status: string) => expect.poll(() => orders.get(order.id)?.status).toBe(status)
  const openOrder = async () => {
    await page.getByRole('button', { name: '摄影计划' }).click()
    // The button may also have a badge with news.
    await tap(page, /^我的预约/)
    await tap(page, series)
  }

  await page.goto('/')
  await logIn(page)
  await openOrder()
  await tap(page, '评价')
  const words = { '填写标题会有更多赞哦～': '湖边的一天', '写一下拍摄的故事及心情吧～': '风很大，笑得也很大声。' }
  await fillIn(page, words)
  await pickPhotos(page, '添加图片', ['a'])
  await page.reload()
  await openOrder()
  await tap(page, '评价')
  await expect(page.getByRole('button', { name: '删除 a.jpg' })).toBeVisible()
  server.interfere = (call, answer) => {
    if (call.request.url.includes('/consumer_feedback/')) throw new Refusal(Answer.unfit, '内容不合规')
    return answer()
  }
  await topPage(page).getByRole('button', { name: '发布', exact: true }).first().click()
  await expect(page.getByRole('alert')).toHaveText('湖边的一天：内容不合规')
  server.interfere = undefined
  await page.reload()
  await openOrder()
  await expect(topPage(page).getByText('湖边的一天：内容不合规')).toBeVisible()
  await tap(page, '评价')
  await expect(page.getByRole('dialog')).toContainText('内容不合规')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('button', { name: '删除 a.jpg' })).toBeVisible()
  await topPage(page).getByRole('button', { name: '发布', exact: true }).first().click()
  await reaches('14')

  const photographer = await browser.newPage()
  await photographer.goto('/')
  await logIn(photographer, '12000000201')
  await openReceivedOrder(photographer, order)
  await tap(photographer, '评价')
  await fillIn(photographer, { '写一下拍摄的故事及心情吧～': '很自在的客人。' })
  await topPage(photographer).getByRole('button', { name: '发布', exact: true }).first().click()
  await reaches('16')
  await photographer.close()

  await openOrder()
  await tap(page, '评价详情')
  await expect(page.getByText('很自在的客人。')).toBeVisible()
})

test('a customer finds an article and asks about it, and the author answers from the messages page', async ({
  page,
  browser,
}) => {
  await page.goto('/')
  await logIn(page, '12000000201')
  await page.getByRole('button', { name: '上传作品' }).click()
  await page.getByRole('button', { name: '发布攻略' }).click()
  await fillIn(page, { '请填写主标题(必须)': '断桥的清晨', 添加内文: '六点以前，桥上没有人。' })
  await pickPhotos(page, '添加图片', ['a'])
  await tap(page, '立刻发布')
  await expect(page.getByText('发布成功')).toBeVisible()

  const customer = await browser.newPage()
  await customer.goto('/')
  await logIn(customer)
  await customer.getByRole('tab', { name: '关注' }).click()
  const card = customer.getByRole('button', { name: '断桥的清晨' }).first()
  await card.click()
  const field = (phone: Page) => topPage(phone).getByPlaceholder('说点什么...')
  await field(customer).fill('几点到比较好？')
  await field(customer).press('Enter')
  await expect(topPage(customer).getByText('共1条评论')).toBeVisible()

  await page.getByRole('button', { name: '消息', exact: true }).click()
  await page.getByRole('tab', { name: /互动/ }).click()
  await page.getByRole('tab', { name: /评论和@/ }).click()
  const answer = page.getByRole('button', { name: '回复', exact: true })
  const reply = async () => {
    await page.getByRole('button', { name: /几点到比较好？/ }).click()
    await answer.click()
  }
  // 取消 closes the field. When it opens again, the text is still there.
  await reply()
  await field(page).fill('五点半。')
  await tap(page, '取消')
  await reply()
  await expect(field(page)).toHaveValue('五点半。')
  await field(page).press('Enter')
  await expect(page.getByText('评论成功')).toBeVisible()

  await customer.goBack()
  await card.click()
  await expect(async () => {
    await customer.mouse.wheel(0, 900)
    await expect(topPage(customer).getByText('五点半。')).toBeVisible({ timeout: 1000 })
  }).toPass()
})
