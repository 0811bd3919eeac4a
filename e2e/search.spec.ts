/*
 * Narrows a search step by step, by word, city and day, then opens the meeting place of the first
 * result and returns. The texts of the results are read once the last filter has been answered,
 * and must be the same after the way back.
 */
import { expect, logIn, test, topPage } from './journey.ts'

test('a suggested word leads to series in a city on a day, to a meeting place, and back to the same results', async ({
  page,
}) => {
  await page.goto('/')
  await logIn(page)
  const button = (name: string | RegExp) => topPage(page).getByRole('button', { name, exact: true }).first()

  await button('搜索').click()
  await button('西湖').click()
  await topPage(page).getByRole('tab', { name: '摄影服务' }).click()
  const results = topPage(page).getByRole('article')
  await expect(results.first()).toBeVisible()

  await button('城市').click()
  for (const region of ['浙江省', '杭州市', '全杭州市']) await button(region).click()
  await button('日期').click()
  await button('下个月').click()
  const month = topPage(page).getByRole('tab', { name: /^\d+月$/, selected: true })
  // Starts to listen before the tap, or a quick answer could be missed. The pattern wants six
  // digits and then 15 after `tm=`, as in `tm=20300515`.
  const narrowed = page.waitForResponse(/mainsearch.*330100.*tm=\d{6}15/)
  // The selected tab gives the month: 5月 becomes the button 5月15日.
  await button(`${await month.textContent()}15日`).click()
  await narrowed
  await expect(results.first()).toBeVisible()
  const found = await results.allTextContents()

  await results.first().getByRole('button').last().click()
  await button(/浙江省杭州市/).click()
  await expect(topPage(page).getByRole('heading', { name: '集合地点' })).toBeVisible()
  await expect(topPage(page).locator('.leaflet-tile-loaded').first()).toBeVisible()

  // Waits for each page to leave the document, so that the next tap does not hit one that is still
  // closing.
  for (const pages of [3, 2]) {
    await button('返回').click()
    await expect(page.locator('[data-route]')).toHaveCount(pages)
  }
  expect(await results.allTextContents()).toEqual(found)
  await expect(button('杭州市')).toBeVisible()
})
