import type { Page } from 'playwright'
import { busyTime } from './busyTime.ts'
import type { Figure } from './Figure.ts'
import { signIn } from './signIn.ts'
import { withServer } from './withServer.ts'

const pageSize = 20
const pages = 50

const entry = (number: number) => ({
  type: '1',
  works_id: `w${number}`,
  username: `${number % 40}`,
  nickname: `摄影师${number % 40}`,
  photo: 'files/seed/face-201.jpg',
  title: `第${number}组`,
  tags: [],
  upload_tm: '2026-05-02 10:12:33',
  liked_cnt: '328',
  do_focus: '0',
  do_thumb_up: '0',
  imgs: [{ img_url: 'files/seed/photo-017.jpg', width: '1080', height: String(720 + (number % 7) * 120) }],
})

/** Answers with a feed of 1,000 entries, which is more than the demo data has. */
async function serveLongFeed(page: Page) {
  await page.route('**/main/recommend/**', (route) => {
    const begin = Number(new URL(route.request().url()).searchParams.get('range_begin'))
    const left = Math.max(0, Math.min(pageSize, pageSize * pages - begin))
    return route.fulfill({
      json: { ret: '90', data: Array.from({ length: left }, (_, place) => entry(begin + place)) },
    })
  })
  await page.route('**/usr/my_focus/', (route) => {
    const { focus } = route.request().postDataJSON()
    return route.fulfill({ json: { ret: '90', data: { do_focus: focus } } })
  })
}

const average = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length

/** Scrolling through a long feed: how much is in the page, and whether it gets slower. */
export function benchHomeFeed(): Promise<Figure[]> {
  return withServer(async (address, browser, server) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await signIn(page, address, server, '100000301')
    await serveLongFeed(page)
    await page.goto(address)
    const rows = page.getByRole('article')
    await rows.first().waitFor()
    const session = await page.context().newCDPSession(page)
    await session.send('Performance.enable')

    const follow = async () => {
      const button = rows.nth(1).getByRole('button', { name: /关注$/ })
      const before = await button.textContent()
      // A button takes one tap a second.
      await page.waitForTimeout(1100)
      await button.click()
      await page.waitForFunction(([text, element]) => element?.textContent !== text, [
        before,
        await button.elementHandle(),
      ] as const)
    }
    /** Scrolls to the end and waits for what follows. */
    const loadNext = () =>
      page.evaluate(async () => {
        const list = document.querySelector('article')?.closest('section')?.parentElement as HTMLElement
        const before = list.scrollHeight
        list.scrollTop = before
        while (list.scrollHeight < before + 4000) await new Promise(requestAnimationFrame)
      })

    // Warm-up: the first follow also loads what the chats need.
    await follow()
    const followEarly = await busyTime(session, follow)
    const times: number[] = []
    let most = 0
    for (let next = 2; next <= pages; next++) {
      times.push(await busyTime(session, loadNext))
      most = Math.max(most, await rows.count())
    }
    const followLate = await busyTime(session, follow)
    return [
      { name: 'Rows in the page while 1,000 entries load', value: most, limit: 40, unit: '' },
      {
        name: 'Adding the last pages of 50, against the first',
        value: average(times.slice(-5)) / average(times.slice(0, 5)),
        limit: 1.5,
        unit: '×',
      },
      { name: 'A follow among 1,000 entries, against 20', value: followLate / followEarly, limit: 2, unit: '×' },
    ]
  })
}
