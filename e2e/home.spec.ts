/*
 * Checks how the home feed loads and behaves for a guest. The first test holds back the pictures
 * and compares the rows before and after, while it records the requests to find repeated ones. The
 * second leaves the feed for other pages and tabs, and expects the same rows at the same height on
 * return. Both measure rows with the helpers at the top, which look at the topmost page, so a page
 * opened above has to be gone before they are used.
 */
import type { Page } from '@playwright/test'
import { expect, test, topPage } from './journey.ts'

const rows = (page: Page) => topPage(page).getByRole('article')
/**
 * Measures the rows in a single call in the page, so that no scrolling can come between them. The
 * tops are rounded, because fractions of a pixel would spoil the comparison.
 */
const boxes = (page: Page) =>
  rows(page).evaluateAll((elements) =>
    elements.map((row) => ({ top: Math.round(row.getBoundingClientRect().top), height: row.clientHeight })),
  )
/**
 * Compares the first two rows only: more may be drawn while the test waits.
 */
const heights = async (page: Page) => (await boxes(page)).slice(0, 2).map(({ height }) => height)

test('the home tab sends each request once, and its rows do not move when their pictures arrive', async ({ page }) => {
  const asked: string[] = []
  page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  let showPictures = () => {}
  // The promise runs its function at once, so showPictures already holds the real resolve when it
  // is called later.
  const shown = new Promise<void>((resolve) => {
    showPictures = resolve
  })
  // Requests for pictures wait here until showPictures is called, and pass at once from then on.
  // Set this up before goto, or early pictures would slip through.
  await page.route('**/files/**', async (route) => {
    await shown
    await route.continue()
  })
  await page.goto('/')
  await page.getByRole('button', { name: '随便逛逛' }).click()
  await expect(rows(page).first()).toBeVisible()
  // No picture can have arrived yet, so these are the heights of the empty rows.
  const before = await heights(page)
  showPictures()
  await expect(rows(page).first().getByRole('img').last()).toBeVisible()
  await page.waitForLoadState('networkidle')
  expect(await heights(page)).toEqual(before)

  const data = asked.filter((path) => /^\/(main|usr|works|search)\//.test(path))
  // A set drops repeated paths, so a path asked for twice makes the two lists differ. The query is
  // not part of the path: the same path with other parameters counts as a repetition.
  expect(data).toEqual([...new Set(data)])
  expect(data).toContain('/main/recommend/')
  expect(data).not.toContain('/main/dynamic_range/')
  expect(data).not.toContain('/main/around_recommend/')
})

test('a guest can read, and finds the same place of the feed again, but has to log in to follow a user', async ({
  page,
}) => {
  // Block the pictures: to draw them would keep the server busy.
  await page.route('**/files/**', (route) => route.abort())
  const sent: string[] = []
  // The guest's attempt to follow must end at the login page, with no POST sent. The last line
  // checks this.
  page.on('request', (request) => request.method() === 'POST' && sent.push(request.url()))
  const openPages = () => page.locator('[data-route]').evaluateAll((pages) => pages.map((one) => one.dataset.route))
  await page.goto('/')
  await page.getByRole('button', { name: '随便逛逛' }).click()
  await expect(rows(page).first()).toBeVisible()

  await topPage(page)
    .getByRole('button', { name: /今日最佳摄影师/ })
    .click()
  await expect(page.getByRole('heading', { name: '摄影师排行榜' })).toBeVisible()
  await expect(rows(page).first()).toBeVisible()
  await page.goBack()

  // Wait until the ranking is closed: its rows are articles, too, and would be measured instead of
  // the feed.
  await expect.poll(openPages).toEqual(['/'])
  await page.mouse.move(180, 600)
  await page.mouse.wheel(0, 1500)
  // A negative top means that the first row has left the screen upwards, so the scrolling has
  // worked.
  await expect.poll(async () => (await boxes(page))[0]?.top).toBeLessThan(0)
  const place = await boxes(page)
  await page.getByRole('button', { name: '消息', exact: true }).click()
  await page.getByRole('button', { name: '首页', exact: true }).click()
  await topPage(page).getByRole('tab', { name: '关注' }).click()
  await expect(topPage(page).getByText('未登录')).toBeVisible()
  await topPage(page).getByRole('tab', { name: '推荐' }).click()
  // The position may be restored a moment after the tab opens, so compare repeatedly.
  await expect.poll(() => boxes(page)).toEqual(place)

  expect(await openPages()).toEqual(['/'])
  await rows(page).getByRole('button', { name: '关注' }).last().click()
  await expect(page.getByRole('heading', { name: '快捷登录' })).toBeVisible()
  expect(sent).toEqual([])
})
