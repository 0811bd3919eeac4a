/*
 * Joins a circle from the home page and leaves another one found by a search, then compares the
 * user's list of circles with both changes. The name of the joined circle is read from the page,
 * so the test does not depend on which one is suggested first.
 */
import { expect, logIn, test, topPage } from './journey.ts'

test('a user joins a circle from the home page, leaves one found by a search, and the tab shows both changes', async ({
  page,
}) => {
  await page.goto('/')
  await logIn(page)
  // Takes the first match, because several buttons can have the same name and Playwright refuses
  // to click an ambiguous one.
  const tap = (name: string | RegExp) => topPage(page).getByRole('button', { name }).first().click()

  await tap('星球圈子')
  await expect(topPage(page).getByRole('button', { name: /#日系/ })).toBeVisible()

  await tap('首页')
  // Only buttons with a picture are circles: the entries below name circles, too.
  const circles = page.getByRole('button', { name: /^#/ }).filter({ has: page.locator('*') })
  // Read the name before joining: afterwards the same locator finds another circle.
  const name = (await circles.first().textContent()) ?? ''
  await circles.first().click()
  await tap('加入')
  await expect(topPage(page).getByRole('button', { name: '退出' })).toBeVisible()
  await tap('返回')
  await expect(page.locator('[data-route]')).toHaveCount(1)
  await expect(circles.filter({ hasText: name })).toHaveCount(0)

  await tap('星球圈子')
  await tap('搜索「写真」试试')
  await topPage(page).getByPlaceholder('搜索「星球」试试').fill('系')
  await page.keyboard.press('Enter')
  await tap(/#日系/)
  await tap('退出')
  await expect(topPage(page).getByRole('button', { name: '加入' })).toBeVisible()
  // Two pages remain after the first step back, one after the second. Waiting for the count keeps
  // the second tap from hitting the page that is closing.
  for (const pages of [2, 1]) {
    await tap('返回')
    await expect(page.locator('[data-route]')).toHaveCount(pages)
  }
  // A button's text goes on with a number after the name: '#胶片12' would give '#胶片'. Both lists are
  // sorted, since their order does not matter here.
  const joined = async () =>
    (await topPage(page).getByRole('button', { name: /^#/ }).allTextContents()).map((text) => text.split(/\d/)[0])
  await expect.poll(async () => (await joined()).sort()).toEqual([name, '#胶片', '#西湖'].sort())
})
