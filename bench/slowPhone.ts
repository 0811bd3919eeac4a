import type { Browser } from 'playwright'
import type { Figure } from './Figure.ts'
import { withServer } from './withServer.ts'

const runs = 5
const phone = { viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true }

/** Selectors that match once a page is shown. */
const signs = { login: '[data-route="/loginMobilePage"] input', tabs: 'nav' }

interface Start {
  /** In seconds from the tap on the app. */
  firstPaint: number
  login: number
  tabs: number
  /** Requests that were answered before. */
  requestsBeforeLogin: number
  requestsBeforeTabs: number
}

/** A first visit: to the login page, and on from there as soon as it stands still. */
async function start(address: string, browser: Browser): Promise<Start> {
  const page = await browser.newPage(phone)
  const session = await page.context().newCDPSession(page)
  const bytesPerSecond = (1.6 * 1024 * 1024) / 8
  await session.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: bytesPerSecond,
    uploadThroughput: bytesPerSecond,
  })
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  // Measured within the page: each call from outside takes a while on the slowed-down processor.
  await page.addInitScript((signs) => {
    new MutationObserver(() => {
      for (const [name, selector] of Object.entries(signs))
        if (document.querySelector(selector) && performance.getEntriesByName(name).length === 0) performance.mark(name)
    }).observe(document, { childList: true, subtree: true })
  }, signs)
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByRole('button', { name: '随便逛逛' }).click()
  await page.getByRole('navigation').waitFor()
  const [firstPaint = 0, login = 0, tabs = 0] = await page.evaluate(
    (names) => names.map((name) => performance.getEntriesByName(name)[0]?.startTime ?? Number.POSITIVE_INFINITY),
    ['first-contentful-paint', 'login', 'tabs'],
  )
  // Count by the time of the answer: requests that a page sends as it appears have not delayed it.
  const answered = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map(({ responseEnd }) => responseEnd),
  )
  await page.close()
  // The page itself is one more.
  const countBefore = (time: number) => 1 + answered.filter((answeredAt) => answeredAt < time).length
  return {
    firstPaint: firstPaint / 1000,
    login: login / 1000,
    tabs: tabs / 1000,
    requestsBeforeLogin: countBefore(login),
    requestsBeforeTabs: countBefore(tabs),
  }
}

/** The first start on a slow line and a slow processor. */
export function benchSlowPhone(): Promise<Figure[]> {
  return withServer(async (address, browser) => {
    const starts: Start[] = []
    while (starts.length < runs) starts.push(await start(address, browser))
    const median = (key: keyof Start) => starts.map((one) => one[key]).sort((a, b) => a - b)[runs >> 1] ?? 0
    return [
      { name: 'Slow phone: first paint', value: median('firstPaint'), limit: 1, unit: 's' },
      { name: 'Slow phone: login page', value: median('login'), limit: 1.3, unit: 's' },
      { name: 'Slow phone: a guest in the tabs', value: median('tabs'), limit: 2, unit: 's' },
      { name: 'Before the login page', value: median('requestsBeforeLogin'), limit: 6, unit: 'requests' },
      { name: 'Before the tabs', value: median('requestsBeforeTabs'), limit: 10, unit: 'requests' },
    ]
  })
}
