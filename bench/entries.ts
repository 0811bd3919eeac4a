import type { Browser, Page } from 'playwright'
import type { Figure } from './Figure.ts'
import { withServer } from './withServer.ts'

const openPage = (browser: Browser) =>
  browser.newPage({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2, hasTouch: true, isMobile: true })

/** A guest, who has come by a link or from the login page. */
async function look(page: Page, address: string) {
  await page.goto(address)
  await page.getByRole('button', { name: '随便逛逛' }).click()
}

const work = {
  ...{ type: '1', works_id: 'w1', username: '201', nickname: '林见鹿', title: '五月的风', tags: ['日系'] },
  imgs: [{ img_url: 'files/seed/photo-017.jpg', width: '1080', height: '720' }],
}

/** The requests of a work that is opened from its card. The work has to show before any of them is answered. */
async function openWork(page: Page, address: string): Promise<number> {
  await page.route('**/main/recommend/**', (route) => route.fulfill({ json: { ret: '90', data: [work] } }))
  await look(page, address)
  const card = page.getByRole('button', { name: work.title })
  await card.waitFor()
  await page.waitForLoadState('networkidle')
  const asked: string[] = []
  await page.route(/\/(comments|works|usr|search)\//, (route) => void asked.push(route.request().url()))
  await card.click()
  await page
    .locator('[data-route="/homeWorkStoryCommentDetailPage"]')
    .getByRole('heading', { name: work.title })
    .waitFor()
  await page.waitForTimeout(500)
  return asked.length
}

const photoCount = 20
/** In MB. */
const photoSize = 20

const photo = (place: number) => `files/seed/photo-${String(place + 1).padStart(3, '0')}.jpg`

/** An article of large photos: the MB that load before the user scrolls, and the layout shifts until all are there. */
async function openArticle(page: Page, address: string) {
  const imgs = Array.from({ length: photoCount }, (_, place) => ({
    ...{ img_url: photo(place), width: '6000', height: String(4000 + (place % 3) * 2000) },
  }))
  const body = JSON.stringify([{ content: '二十张照片' }, ...imgs.map(({ img_url }) => ({ imgs: [img_url] }))])
  await page.route('**/works/independent_display/**', (route) =>
    route.fulfill({ json: { ret: '90', data: { type: '3', article_id: 'a1', title: '二十张照片', body, imgs } } }),
  )
  // Without this answer the page would close, for the server does not know the article.
  await page.route('**/comments/**', (route) => route.fulfill({ json: { ret: '90', data: [] } }))
  let megabytes = 0
  page.on('response', (response) => {
    const { pathname } = new URL(response.url())
    if (!pathname.includes('photo-')) return
    const isOriginal = pathname.endsWith('.jpg')
    megabytes += isOriginal ? photoSize : Number(response.headers()['content-length']) / 1e6
  })
  await look(page, `${address}/?t=3&d=a1&u=1&c=1`)
  await page.getByRole('heading', { name: '二十张照片' }).first().waitFor()
  await page.waitForLoadState('networkidle')
  const atFirst = megabytes

  const moved = await page.evaluate(async () => {
    const article = document.querySelector('[data-route="/articleDetailPage"]')
    let count = 0
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries() as (PerformanceEntry & { sources: { node: Node | null }[] })[]) {
        count += entry.sources.filter(({ node }) => article?.contains(node)).length
      }
    }).observe({ type: 'layout-shift', buffered: true })
    let scroller = document.querySelector('[aria-label=第1张照片]') as HTMLElement
    while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement as HTMLElement
    while (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1) {
      scroller.scrollTop += 300
      await new Promise((resolve) => setTimeout(resolve, 50))
    }
    return count
  })
  return { atFirst, moved }
}

/** Opening a work and an article: what they load, and whether anything moves meanwhile. */
export function benchEntries(): Promise<Figure[]> {
  return withServer(async (address, browser) => {
    const requests = await openWork(await openPage(browser), address)
    const { atFirst, moved } = await openArticle(await openPage(browser), address)
    return [
      { name: 'Requests of a work that is opened from a feed', value: requests, limit: 2, unit: '' },
      { name: 'Pictures of an article of 20 × 20 MB, before one scrolls', value: atFirst, limit: 2, unit: 'MB' },
      { name: 'What moves in it while they come', value: moved, limit: 0, unit: 'parts' },
    ]
  })
}
