/*
 * Runs both region pickers in a browser, above a form page, and checks what their promises resolve
 * with after taps, turned wheels and Back. The tests share one navigator, so each begins by
 * starting it again and pushing the form. Opening a picker gives a promise that stays pending
 * while the test acts on the page, and is awaited only at the end.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { sendTouch } from '@/ui/sendTouch'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { showCityPickerPage } from './CityPicker'
import { showRegionPicker } from './RegionPicker'

const look = () => ({ page: <h1>表单</h1>, transition: PageRouteType.fade, duration: 10 })

/** A form that opens a picker, above the main page. */
beforeEach(async () => {
  navigator.start(look, RouteTable.mainTabPage)
  // The form is pushed only once the browser's history is back at depth 0; an entry without a
  // state counts as 0.
  await expect.poll(() => window.history.state?.depth ?? 0).toBe(0)
  navigator.push(RouteTable.securityCenterPage)
  await render(<PageStack />)
})

// Waits until the wheels have gone, so that the next test does not find them.
afterEach(() => expect.element(page.getByRole('dialog')).not.toBeInTheDocument())

/**
 * Compares the whole stack, so a picker page left open makes it false.
 */
const formIsOnTop = () => navigator.pages.map(({ name }) => name).join(' ') === '/ /securityCenterPage'

/**
 * Without `exact`, 河北省 would match 全河北省 as well. The click waits for its button, so the next level
 * needs no wait of its own.
 */
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()

/** Turns a wheel by some of its rows. */
function turn(wheel: number, rows: number) {
  const target = document.querySelectorAll('.adm-picker-view-column-wheel')[wheel] as Element
  // One of five equal moves: for 2 rows, each is 0.4 of a row's height.
  const distance = (rows * (target.firstElementChild as HTMLElement).offsetHeight) / 5
  sendTouch(target, 'touchstart', { y: 600, time: 1000 })
  for (let step = 1; step <= 5; step++)
    sendTouch(target, 'touchmove', { y: 600 - step * distance, time: 1000 + step * 300 })
  // The last move was at 2500, so the finger rests for 500 ms at the same height before it lifts.
  sendTouch(target, 'touchend', { y: 600 - 5 * distance, time: 3000 })
}

// Rows count from 北京市 as 0, so 2 is 河北省 and 32 is 香港特别行政区. That one has no cities in the plain
// tables, so the result has no city keys.
it.each([
  ['at once', 0, { provinceName: '北京市', provinceId: '110000', cityName: '北京城区', cityId: '110100' }],
  ['right after a turn', 2, { provinceName: '河北省', provinceId: '130000', cityName: '石家庄市', cityId: '130100' }],
  ['where there is no city', 32, { provinceName: '香港特别行政区', provinceId: '810000' }],
])('returns what the wheels show: %s', async (_, rows, region) => {
  const choice = showRegionPicker()
  await expect.element(page.getByText('北京城区')).toBeVisible()
  if (rows) turn(0, rows)
  await tap('确定')
  expect(await choice).toEqual(region)
})

it('returns nothing when the wheels are closed by Back', async () => {
  const choice = showRegionPicker()
  await expect.element(page.getByText('北京城区')).toBeVisible()
  window.history.back()
  expect(await choice).toBeUndefined()
  expect(formIsOnTop()).toBe(true)
})

// The pages end where a region has no children: after two taps for 全河北省, after three for 东城区. 台湾城区
// is tapped, yet only its province is returned.
it.each([
  [['河北省', '全河北省'], { provinceName: '河北省', provinceId: '130000', cityName: '全河北省', cityId: '130001' }],
  [
    ['北京市', '北京城区', '东城区'],
    {
      ...{ provinceName: '北京市', provinceId: '110000' },
      ...{ cityName: '北京城区', cityId: '110100', areaName: '东城区', areaId: '110101' },
    },
  ],
  [['台湾省', '台湾城区'], { provinceName: '台湾省', provinceId: '710000' }],
])('asks level by level: %s', async (names, region) => {
  const choice = showCityPickerPage()
  for (const name of names) await tap(name)
  expect(await choice).toEqual(region)
  expect(formIsOnTop()).toBe(true)
})

it('counts a double tap as one tap, and goes back level by level', async () => {
  const choice = showCityPickerPage()
  const title = (name: string) => expect.element(page.getByRole('heading', { name })).toBeVisible()
  await page.getByRole('button', { name: '河北省' }).dblClick()
  await title('河北省')
  // This closes only the page of the cities. The promise waits for the first page, so the same
  // `choice` still yields 湖北省 below.
  window.history.back()
  await title('请选择城市')
  await page.getByRole('button', { name: '湖北省' }).dblClick()
  await page.getByRole('button', { name: '全湖北省' }).dblClick()
  expect(await choice).toMatchObject({ cityName: '全湖北省' })
  expect(formIsOnTop()).toBe(true)

  // Back on the first page ends the whole question without a selection.
  const nothing = showCityPickerPage()
  await title('请选择城市')
  window.history.back()
  expect(await nothing).toBeUndefined()
  expect(formIsOnTop()).toBe(true)
})
