import type { CDPSession, Page } from 'playwright'
import { busyTime } from './busyTime.ts'
import type { Figure } from './Figure.ts'
import { requestsDuring } from './requestsDuring.ts'
import { signIn } from './signIn.ts'
import { withServer } from './withServer.ts'

const few = 100
const many = 1000
const ordersADay = 2
const day = 86_400_000

/** Answers with `count` orders in place of the photographer's own, nearly all in the past. */
async function serveOrders(page: Page, count: number) {
  await page.unrouteAll()
  await page.route('**/orders/camerist_order_show/**', async (route) => {
    const url = new URL(route.request().url())
    const { since = '', before = '9999' } = Object.fromEntries(url.searchParams)
    for (const key of ['since', 'before']) url.searchParams.delete(key)
    const { data } = await (await route.fetch({ url: url.href })).json()
    const [model] = data.orders_info_list
    const orders = Array.from({ length: count }, (_, index) => {
      const date = new Date(Date.now() + Math.floor((index - count * 0.9) / ordersADay) * day)
        .toISOString()
        .slice(0, 10)
      return {
        ...model,
        order_id: String(index),
        begin_datetime: `${date} 09:30:00`,
        end_datetime: `${date} 11:30:00`,
      }
    })
    const wanted = orders.filter(({ begin_datetime: time }) => time >= since && time < before)
    await route.fulfill({ json: { ret: '90', data: { orders_info_list: wanted } } })
  })
}

/** Each order in the page has this button. */
const crews = (page: Page) => page.getByLabel('安排团队')

/** How busy the page is from the tap on the tab until a shoot is there. */
async function openingTime(page: Page, session: CDPSession): Promise<number> {
  await page.reload()
  const tab = page.getByRole('button', { name: '摄影计划' })
  await tab.waitFor()
  // Let the start of the app finish first.
  await page.waitForTimeout(1000)
  const past = page.waitForResponse(/before=/)
  const time = await busyTime(session, async () => {
    await tab.click()
    await crews(page).filter({ visible: true }).first().waitFor()
  })
  // The past orders load last.
  await past
  return time
}

async function median(page: Page, session: CDPSession): Promise<number> {
  const times: number[] = []
  while (times.length < 5) times.push(await openingTime(page, session))
  return times.sort((one, other) => one - other)[2] ?? Number.NaN
}

/** A photographer's schedule with the orders of many years. */
export function benchSchedule(): Promise<Figure[]> {
  return withServer(async (address, browser, server) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await signIn(page, address, server, '100000201')
    await page.goto(address)
    const session = await page.context().newCDPSession(page)
    await session.send('Performance.enable')
    await serveOrders(page, few)
    const early = await median(page, session)
    await serveOrders(page, many)
    const late = await median(page, session)
    const days = await crews(page).evaluateAll(
      (all) => new Set(all.map((crew) => crew.closest('article')?.parentNode)).size,
    )
    const asked = await requestsDuring(page, async () => {
      await page.getByRole('button', { name: '下个月' }).click()
      await page
        .getByRole('button', { name: /^\d+\// })
        .first()
        .click()
      await page.waitForTimeout(1000)
    })
    await page.getByRole('button', { name: '首页' }).click()
    const [answer] = await Promise.all([
      // Only the schedule sends `since`. The list beside it, of orders that wait for photos, sends a request, too.
      page.waitForResponse(/since=/),
      page.getByRole('button', { name: '摄影计划' }).click(),
    ])
    const again = (await answer.json()).data.orders_info_list.length
    return [
      { name: 'Sent again of 1,000 orders when the schedule is opened once more', value: again, limit: 250, unit: '' },
      { name: 'Asked for another month and day of the schedule', value: asked, limit: 0, unit: 'requests' },
      { name: 'Days in the page of a schedule of 1,000 orders', value: days, limit: 3, unit: '' },
      { name: 'Opening a schedule of 1,000 orders, against 100', value: late / early, limit: 12, unit: '×' },
    ]
  })
}
