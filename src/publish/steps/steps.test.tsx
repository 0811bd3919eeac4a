/*
 * Drives the steps of the series editor in a real browser, through the navigator and the page
 * stack. Each test puts a form into SeriesPublishForm, pushes one step above the main tab, uses
 * its controls by their accessible names, and then reads the form again. Most of the tests edit an
 * existing series, whose form must stay as it was until 保存; one uses a new series, where changes
 * are stored at once and the progress mark matters.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { noImages, SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { AddPackagesPage } from './AddPackagesPage'
import { SpecialDatePricePage } from './BookableCalendarPage'
import { BookingSettingsPage } from './BookingSettingsPage'
import { PublishSeriesPage } from './PublishSeriesPage'
import { QuickReserveConfirmPage } from './QuickReserveConfirmPage'
import { SelectCategoryPage } from './SelectCategoryPage'

const series_type = SeriesType.Edit

/**
 * Only the routes that these tests reach. The main tab has no entry, so generate gives it no page,
 * and it serves merely as the place to which a finished step returns.
 */
const pages: Record<string, (args: Record<string, unknown>) => React.ReactNode> = {
  [RouteTable.publishSeriesPage]: () => <PublishSeriesPage series_type={series_type} />,
  [RouteTable.selectSeriesPage]: (args) => <SelectCategoryPage {...(args as { type: string; select: string[] })} />,
  [RouteTable.addSetsPage]: () => <AddPackagesPage series_type={series_type} />,
  [RouteTable.bookingSettingPage]: (args) => <BookingSettingsPage {...(args as { series_type: SeriesType })} />,
  [RouteTable.closeQucikReservePage]: () => <QuickReserveConfirmPage />,
  [RouteTable.specialDataPricePage]: () => <SpecialDatePricePage series_type={series_type} />,
}

const generate = ({ name, arguments: args }: RouteArgs) => ({
  page: pages[name]?.(args),
  transition: PageRouteType.fade,
  duration: 0,
})

// The settings are shared by all tests and set again before each. Their limits matter below:
// members has a max of 1, and category '2' names only style '21' in choose.
beforeEach(async () => {
  Object.assign(SeriesSettingsCache.settings, {
    category: { name: '类目', type: 'str', min: 1, data: { '1': '写真', '2': '婚礼' }, choose: { '2': ['21'] } },
    style: { name: '风格', type: 'tag', min: 1, max: 3, data: { '11': '日系', '21': '中式' } },
    members: { name: '成员', type: 'tag', min: 0, max: 1, data: { '51': '化妆师', '52': '助理', '53': '司机' } },
    bookable: { name: '提前', type: 'str', data: { '9000': '当天' } },
  })
  navigator.start(generate, RouteTable.mainTabPage)
  await render(<PageStack />)
})

/** Opens one step of an existing series. The result reads the form that the edit menu has. */
function open(name: RouteName, form: SeriesPageRecord) {
  // The values of the test come last, so they can replace the title and bookable given here.
  const written = SeriesPublishForm.edit({ title: '西湖', bookable: '9000', ...form }, noImages, () => {})
  written.takeUp()
  navigator.push(name, { series_type })
  // Returns a function, not the value, because 保存 changes the form only later and each check needs
  // the state of that moment.
  return () => written.form.value
}

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const top = () => navigator.pages.at(-1)?.name

// Checks the form after each refused 保存 as well as after the accepted one: changes live in the
// page until then, so the packages in the menu stay whole.
it('passes changed packages to the menu only by 保存, and each keeps its number', async () => {
  const item = (num: number) => ({
    ...{ num, package_title: `${num}`, basic_price: '99', extra_refinement_per_price: '0', negative_numbers: '9' },
    ...{ refinement_numbers: '9', video_long: '9', suit_numbers: '9', people_numbers: '9', shoot_hour: '2' },
  })
  const packages = [item(1), item(2), item(3)]
  const form = open(RouteTable.addSetsPage, { packages })
  // A locator is looked up again at each use. After 套餐二 is deleted, the third package moves up and
  // takes that name, so from then on this finds the package with num 3.
  const last = page.getByRole('region', { name: '套餐二' })
  await button('删除套餐二').click()
  // The field does not take 120 at all, whereas 1.5 may be typed and is refused only by 保存.
  await last.getByLabelText('拍摄天数').fill('120')
  await expect.element(last.getByLabelText('拍摄天数')).toHaveValue('')
  await last.getByLabelText('拍摄天数').fill('1.5')
  await expect.element(last.getByLabelText('拍摄天数')).toHaveValue('1.5')
  await button('保存').click()
  await expect.element(page.getByText('拍摄时间和各项数量请填写整数')).toBeVisible()
  // Filling in days empties the hours, which is why shoot_hour is '' in the package expected at
  // the end.
  await last.getByLabelText('拍摄天数').fill('1')
  await expect.element(last.getByLabelText('拍摄小时数')).toHaveValue('')
  await last.getByLabelText('价格', { exact: true }).fill('0')
  await button('保存').click()
  await expect.element(page.getByText('请检查套餐价格!')).toBeVisible()
  expect(form().packages).toEqual(packages)
  await last.getByLabelText('价格', { exact: true }).fill('199.5')
  await button('保存').click()
  await expect.poll(top).toBe(RouteTable.mainTabPage)
  // The package keeps num 3 although it is now the second one; the gap left by number 2 is not
  // closed.
  const changed = { ...item(3), basic_price: '199.5', shoot_day: '1', shoot_hour: '' }
  expect(form().packages).toEqual([item(1), changed])
})

// With a max of 1 the first two members are taken and the third tap changes nothing. Style '11' is
// dropped with the change to category '2', and the empty list is saved even though style has a min
// of 1.
it('clears the styles when the category changes, and accepts one more answer than the settings allow', async () => {
  const form = open(RouteTable.publishSeriesPage, { category: '1', style: ['11'], members: [] })
  await button('化妆师').click()
  await button('助理').click()
  await button('司机').click()
  await button(/^类目/).click()
  await button('婚礼').click()
  await expect.element(button(/^风格.*全部/)).toBeVisible()
  await button('保存').click()
  expect(form()).toMatchObject({ category: '2', style: [], members: ['51', '52'] })
})

it('turns flash booking off only after the photographer has confirmed the consequences', async () => {
  const form = open(RouteTable.bookingSettingPage, { flash: '1' })
  const flash = page.getByRole('switch', { name: '闪订' })
  await flash.click()
  // Leaves the confirmation without an answer, so the switch must still be on.
  navigator.pop()
  await expect.element(flash).toBeChecked()
  await button('我想审核每一个预订申请').click()
  for (const text of [/24小时/, /排名/, /保障/]) await button(text).click()
  // This 保存 ends the confirmation and only changes the settings page. The next one passes the
  // page's changes to the form.
  await button('保存').click()
  await expect.element(flash).not.toBeChecked()
  await button('保存').click()
  await expect.poll(top).toBe(RouteTable.mainTabPage)
  // The defaults that the page has shown are saved, too.
  expect(form()).toMatchObject({ flash: '0', work_hours: '08:00,18:00', workdays: [0, 1, 2, 3, 4, 5, 6] })
})

it('asks before Back discards changes, but not for defaults that the page has filled in', async () => {
  const form = open(RouteTable.bookingSettingPage, {})
  // Waits for the defaults to be shown; otherwise Back could be tapped before there was anything
  // that might wrongly count as a change.
  await expect.element(page.getByText(/08:00/)).toBeVisible()
  await button('返回').click()
  await expect.poll(top).toBe(RouteTable.mainTabPage)

  navigator.push(RouteTable.publishSeriesPage, { series_type })
  await page.getByRole('textbox').first().fill('西湖晨雾')
  await button('返回').click()
  await button('放弃').click()
  await expect.poll(top).toBe(RouteTable.mainTabPage)
  // The typed title was held only in the state of the discarded page, so the form still has the
  // old one.
  expect(form().title).toBe('西湖')
})

// Defaults go through fillIn, which writes to the form without touching the mark. A choice goes
// through change, which moves the mark when this step is further on than the stored progress.
it('counts a step of a new series once something is chosen there, not when it opens', async () => {
  SeriesPublishForm.resetForm()
  const written = SeriesPublishForm.of(SeriesType.Publish)
  const opened = { route: RouteTable.serviceCrowdPage, progress: 0.7 }
  written.saveProgressMark(opened)
  navigator.push(RouteTable.bookingSettingPage, { series_type: SeriesType.Publish })
  // Waits until the defaults are stored. Without this, the next check could pass simply because
  // nothing had been written yet.
  await expect.poll(() => written.form.value.work_hours).toBe('08:00,18:00')
  expect(SeriesPublishForm.readProgressMark()).toMatchObject(opened)
  await button('我想审核每一个预订申请').click()
  for (const text of [/24小时/, /排名/, /保障/]) await button(text).click()
  await button('保存').click()
  await expect.poll(SeriesPublishForm.readProgressMark).toMatchObject({ route: RouteTable.bookingSettingPage })
})

// The percentage belongs to the chosen day. Without a day, input only brings the request to choose
// one; a day without a percentage starts at 100.
it('shows the price of a day at its percentage, and stores an empty percentage, which means the usual price', async () => {
  const prices = { packages: [{ basic_price: '599' }], price_float_days: { '2030-05-02': '80' } }
  const form = open(RouteTable.specialDataPricePage, prices)
  const percent = page.getByLabelText('价格浮动百分比')
  await percent.fill('5')
  await expect.element(page.getByText('请选择日期')).toBeVisible()
  await button('下个月').click()
  const day = page.getByRole('button', { name: /月15日/ }).last()
  await day.click()
  await expect.element(percent).toHaveValue('100')
  await percent.fill('20')
  // 20 percent of the basic price: 599 × 0.2 = 119.80.
  await expect.element(page.getByText('599元 → 119.80元')).toBeVisible()
  await expect.element(day).toHaveAttribute('data-marked')
  await percent.fill('')
  await expect.element(day).not.toHaveAttribute('data-marked')
  await button('保存').click()
  // The key of the new day depends on the date of the test run, so only the values are compared.
  // They come in the order of insertion: the given '80' first, then the emptied one.
  expect(Object.values(form().price_float_days ?? {})).toEqual(['80', ''])
})
