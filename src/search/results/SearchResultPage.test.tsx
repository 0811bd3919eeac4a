/*
 * Runs the result page in a browser and checks mainly which search requests it sends. Before each
 * test, ApiClient.get is replaced by a small server with two full pages per list, and the page is
 * opened for the word 西湖. The tests then tap through tabs and filters and read the recorded
 * requests through `searches`. Routes opened from the page stay empty, so a test closes them
 * itself by popping the result that the user would have given.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { RegionTable } from '@/map/region/RegionTable'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { postMyFocus } from '@/people/postMyFocus'
import { LocationChannel } from '@/platform/map/LocationChannel'
import { mapSdk } from '@/platform/map/mapSdk'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { SearchResultPage } from './SearchResultPage'
import { noFilter } from './searchFilter'

// With `spy`, the real function stays in place but can be given another answer, as the test of
// following does.
vi.mock('@/people/postMyFocus', { spy: true })
vi.mock('@/im/database/storeFollow', () => ({ storeFollow: async () => {} }))

/**
 * The same author is used for works and users, so that a follow in one tab concerns the entries of
 * the other.
 */
const author = { username: '201', nickname: '林见鹿', do_focus: '0' }
const imgs = [{ img_url: 'a.jpg', width: 400, height: 100 }]

/** Each page of a list consists of copies of one entry. */
const found: Record<string, (page: string) => object> = {
  '/search/search_works/': (id) => ({ ...author, id, title: '五月的风', tags: [], imgs }),
  '/search/mainsearch/': (spu_id) => ({ spu_id, camerist_id: '201', title: '西湖写真', imgs }),
  '/search/search_camerist/': () => author,
}

/**
 * Leaves out requests for other paths, and joins path and query into one object, so that a test
 * can compare both at once.
 */
const searches = () =>
  vi
    .mocked(ApiClient.get)
    .mock.calls.flatMap(([path, query]) => (path in found ? { path, ...(query as { range_begin: number }) } : []))

beforeEach(async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  vi.spyOn(ApiClient, 'get').mockImplementation(async (path, query) => {
    // Requests without a range count as starting at 0. Those that start at 0 or 20 get 20 entries,
    // and one that starts at 40 gets none, which ends the list.
    const { range_begin = 0 } = (query ?? {}) as { range_begin?: number }
    const entry = (place: number) => found[path]?.(`${Math.max(0, place)}`)
    return new ApiResponse('90', { data: range_begin < 30 ? Array(20).fill(entry(range_begin)) : [] })
  })
  // Without a duration, taps need not wait for a transition. Any route but the main tab gets
  // `false` as its page.
  const look = { transition: PageRouteType.fade, duration: 0 }
  navigator.start(
    ({ name }) => ({ ...look, page: name === RouteTable.mainTabPage && <SearchResultPage search_key="西湖" /> }),
    RouteTable.mainTabPage,
  )
  await render(<PageStack />)
})

const button = (name: string | RegExp, state = {}) => page.getByRole('button', { name, ...state })
const tab = (name: string) => page.getByRole('tab', { name })

// Covers the life of a filter: it must survive paging but not a new word.
it('keeps a filter on the next pages, resets it for a new word, and loads only the tab that is shown', async () => {
  await tab('摄影服务').click()
  await button('智能').click()
  await button('上新').click()
  await button('筛选').click()
  // Forgets the recorded calls but keeps the fake server, so that the first search seen below is
  // the one caused by the filter.
  vi.mocked(ApiClient.get).mockClear()
  navigator.pop({ ...noFilter, flash_order: true })
  const narrowed = { keywords: '西湖', order_by: 'upload_tm', flash_order: true }
  await button('上拉加载更多').last().click()
  await expect
    .poll(() => searches().slice(0, 2))
    .toMatchObject([0, 20].map((range_begin) => ({ ...narrowed, range_begin })))

  // The tap on the word opens the search, and the pop answers it with another word.
  await button('西湖').first().click()
  vi.mocked(ApiClient.get).mockClear()
  navigator.pop('胶片')
  await expect.element(button('智能')).toBeVisible()
  await tab('作品').click()
  await expect.element(button('最新')).toBeVisible()
  const window = { keywords: '胶片', range_begin: 0, range_end: 19 }
  // The full comparison shows that order and `flash_order` are back to their defaults. The series
  // come first because their tab was open, the works follow after the tap on their tab, and no
  // search for users appears because that tab was not opened.
  expect(searches().filter(({ range_begin }) => range_begin === 0)).toEqual([
    { path: '/search/mainsearch/', order_by: 'grade', desc: '0', ...window },
    { path: '/search/search_works/', sort_by: 'upload_tm', ...window },
  ])
})

it('shows a follow also on the works that were found before', async () => {
  vi.mocked(postMyFocus).mockResolvedValue(true)
  await expect.element(button('关注').first()).toBeVisible()
  await tab('用户').click()
  await button('关注').last().click()
  await expect.element(button('取消关注')).toBeVisible()
  await tab('作品').click()
  await expect.element(button('已关注').first()).toBeVisible()
})

it('searches for works around a district, and keeps it when the map does not find the next one', async () => {
  vi.spyOn(LocationChannel, 'currentLocation').mockResolvedValue(undefined)
  // Entries are pairs of code and name, and `children` is keyed by the parent's code. The template
  // gives 东城区 the code 110101 and 西城区 110102.
  vi.spyOn(RegionTable, 'plain').mockResolvedValue({
    provinces: [['110000', '北京市']],
    children: {
      110000: [['110100', '北京城区']],
      110100: ['东城区', '西城区'].map((name, place) => [`11010${place + 1}`, name] as const),
    },
  })
  const place = { latitude: 39.93, longitude: 116.42 }
  vi.spyOn(mapSdk, 'searchPlaces').mockResolvedValue([place])
  await button('城市').click()
  for (const region of ['北京市', '北京城区', '东城区']) await button(region).click()
  // A district is sent as a position in decimal text, and not by its code.
  await expect.poll(() => searches().at(-1)).toMatchObject({ keywords: '西湖', lat: '39.93', lon: '116.42' })
  // The map is asked within 北京市, although the table calls the city level 北京城区.
  expect(mapSdk.searchPlaces).toHaveBeenCalledWith('东城区', '北京市')

  // The option for the whole city ends the choice at the second level, so its code 110100 is sent
  // as `region`.
  await button('东城区').first().click()
  await button('全北京城区').click()
  await expect.poll(() => searches().at(-1)).toMatchObject({ keywords: '西湖', region: '110100' })
  await button('北京城区').first().click()
  await button('东城区').click()
  await expect.poll(() => searches().at(-1)).toMatchObject({ lat: '39.93' })

  await button('东城区').first().click()
  // Just the next place search finds nothing. The choice of 西城区 must then fail without touching
  // the position or the mark on 东城区.
  vi.mocked(mapSdk.searchPlaces).mockResolvedValueOnce([])
  await button('西城区').click()
  await expect.element(page.getByText('没有找到这个地点')).toBeVisible()
  await button('东城区').first().click()
  await expect.element(button('东城区').last()).toHaveAttribute('aria-pressed', 'true')
  expect(searches().at(-1)).toMatchObject({ lat: '39.93' })
})

it('sends the codes of filters in the order of their choice, and does not search again for the same choice', async () => {
  // 西湖 is part of the name of category 1002, so that code replaces the word after the first
  // choice. `choose` lists the styles of each category.
  const category = { name: '', data: { 1001: '人像', 1002: '西湖写真' }, choose: { 1001: ['2001'], 1002: ['2002'] } }
  const style = { name: '', data: { 2001: '日系', 2002: '胶片' } }
  vi.spyOn(SeriesSettingsCache, 'settings', 'get').mockReturnValue({ category, style })
  vi.spyOn(LocationChannel, 'currentLocation').mockResolvedValue(undefined)
  vi.spyOn(RegionTable, 'plain').mockResolvedValue({ provinces: [['330000', '浙江省']], children: { 330000: [] } })
  await tab('摄影服务').click()
  const latest = () => searches().findLast(({ path }) => path === '/search/mainsearch/')
  const expectSearch = (query: object) => expect.poll(latest).toMatchObject(query)
  // The first search still carries the typed word, and `text` appears once a code has taken its
  // place.
  await expectSearch({ keywords: '西湖', desc: '0' })
  expect(latest()).not.toHaveProperty('text')

  await button('城市').click()
  await button('浙江省').click()
  await button('全浙江省').click()
  await expectSearch({ keywords: '1002 330000', text: '西湖' })
  await button('风格').click()
  // 不限风格 stands for the whole open category, here 1001. Its code goes behind the region, which was
  // chosen earlier.
  await button('不限风格').click()
  await expectSearch({ keywords: '1002 330000 1001' })
  await button('浙江省').first().click()
  await button('全中国').click()
  await expectSearch({ keywords: '1002 1001' })

  await button('日期').click()
  // The 15th of the next month exists and lies in the future on whatever day the test runs.
  await button('下个月').click()
  const day = button(/^\d+月15日$/)
  await day.last().click()
  await expectSearch({ tm: expect.stringMatching(/15$/) })
  // Choosing the same day and style again must close the panels without a new search. The first
  // match is the title in the filter bar, and the last one the option in the panel.
  vi.mocked(ApiClient.get).mockClear()
  await day.first().click()
  await day.last().click()
  await button('不限风格').first().click()
  await button('不限风格').last().click()
  await expect.element(button('不限风格').first()).toHaveAttribute('aria-expanded', 'false')
  // Only further pages may load, because an open panel scrolls the header away.
  expect(searches().filter(({ range_begin }) => range_begin === 0)).toEqual([])

  // The second row still expects `desc` to be "1", because 上新 was chosen in the first one.
  for (const [from, to, query] of [
    ['智能', '上新', { order_by: 'upload_tm', desc: '1' }],
    ['上新', '评分', { order_by: 'grade', desc: '1', strictly: '1' }],
  ] as const) {
    await button(from).first().click()
    await button(to).last().click()
    await expectSearch(query)
  }
})
