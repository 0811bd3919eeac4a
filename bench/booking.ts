import type { Figure } from './Figure.ts'
import { requestsDuring } from './requestsDuring.ts'
import { signIn } from './signIn.ts'
import { withServer } from './withServer.ts'

/** The requests between a customer's choice and the payment page. */
export function benchBooking(): Promise<Figure[]> {
  return withServer(async (address, browser, server) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await signIn(page, address, server, '100000301')
    await page.goto(`${address}/?t=5&d=s1007`)
    const button = (name: string) => page.locator('[data-route]').last().getByRole('button', { name, exact: true })
    await button('立刻预订').click()
    await button('下个月').click()
    const days = page.getByRole('button', { name: /月\d+日$/ })
    await days.and(page.locator(':enabled')).last().click()
    await button('开始时间').click()
    await page.getByRole('button', { name: '确定' }).click()
    const asked = await requestsDuring(page, async () => {
      await button('立刻预订').click()
      await button('现在支付').waitFor()
      await page.waitForTimeout(1000)
    })
    // The third loads the dots of the tabs, because each step of an order is announced to the customer's phones, too.
    return [{ name: 'From 立刻预订 to the payment page', value: asked, limit: 3, unit: 'requests' }]
  })
}
