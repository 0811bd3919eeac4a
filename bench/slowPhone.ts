import type { Figure } from './Figure.ts'
import { withServer } from './withServer.ts'

/** The first start on a slow line and a slow processor. */
export function benchSlowPhone(): Promise<Figure[]> {
  return withServer(async (address, browser) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    const session = await page.context().newCDPSession(page)
    const bytesPerSecond = (1.6 * 1024 * 1024) / 8
    await session.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 150,
      downloadThroughput: bytesPerSecond,
      uploadThroughput: bytesPerSecond,
    })
    await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const started = performance.now()
    await page.goto(address, { waitUntil: 'commit' })
    await page.getByRole('button', { name: '随便逛逛' }).click()
    await page.getByRole('navigation').waitFor()
    const inTabs = (performance.now() - started) / 1000
    const firstPaint = await page.evaluate(
      () => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.POSITIVE_INFINITY,
    )
    return [
      { name: 'Slow phone: first paint', value: firstPaint / 1000, limit: 2.5, unit: 's' },
      { name: 'Slow phone: a guest in the tabs', value: inTabs, limit: 5, unit: 's' },
    ]
  })
}
