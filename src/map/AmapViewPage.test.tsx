/*
 * Drives the page for choosing a meeting place in a browser, from the phone's location, a search,
 * recent places or a moved map to the confirmed result. Location and map services are mocked, and
 * the result is read from the arguments of `navigator.pop`. The spies are shared by the tests, so
 * each test starts by resetting them and emptying the recent places, then overrides the answers it
 * needs before it opens the page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import { mapSdk } from '@/platform/map/mapSdk'
import { MapLatLng } from '@/platform/map/mapTypes'
import { traces } from '@/storage/AccountKeys'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { AmapViewPage } from './AmapViewPage'
import { recentPlaces } from './recentPlaces'

// With `spy`, the real module stays in place, but `getCurrentLocation` can be given an answer in
// each test.
vi.mock('@/platform/map/LocationChannel', { spy: true })

const phone = { position: new MapLatLng(30.25, 120.14), city: '杭州市' }
const bridge = { title: '断桥', address: '浙江省杭州市西湖区北山街', latitude: 30.2581, longitude: 120.1515 }
const tower = { title: '雷峰塔', address: '浙江省杭州市西湖区南山路', latitude: 30.2317, longitude: 120.1485 }
/**
 * Only search results carry these names. The place found around a point comes without them, which
 * is why the expected results differ below.
 */
const names = { city: '杭州市', citycode: '330100', province: '浙江省' }

const searchPlaces = vi.spyOn(mapSdk, 'searchPlaces')
const placesAround = vi.spyOn(mapSdk, 'placesAround')
const pop = vi.spyOn(navigator, 'pop')

beforeEach(() => {
  startTestPage()
  recentPlaces.clear()
  // `zoom` reads the level out of this pattern, so its position in the path must stay the same.
  vi.spyOn(mapSdk, 'tileAddress').mockReturnValue('/no-tile/{z}/{x}/{y}')
  vi.mocked(getCurrentLocation).mockResolvedValue(phone)
  // `mockReset` also drops recorded calls and unused one-time answers, so that `lastCall` and the
  // call counts start afresh.
  searchPlaces.mockReset().mockResolvedValue([{ ...tower, ...names }])
  placesAround.mockReset().mockResolvedValue([bridge])
  pop.mockReset()
})

/**
 * Leaflet takes the size of its map from the container, hence the fixed height.
 */
const openPage = (place: Parameters<typeof AmapViewPage>[0] = {}) =>
  render(
    <div style={{ height: 700 }}>
      <AmapViewPage {...place} />
    </div>,
  )

const tap = (name: string | RegExp) => page.getByRole('button', { name }).click()
const confirmButton = page.getByRole('button', { name: '确认集合地' })

/**
 * Leaflet handles keys only while its container has the focus. Arrows pan the map and "+" zooms
 * in, without the imprecision of dragging.
 */
async function pressOnMap(key: string) {
  const map = await vi.waitUntil(() => document.querySelector<HTMLElement>('.leaflet-container'))
  map.focus()
  await userEvent.keyboard(key)
}

/** The zoom level of the tiles that the map requests. */
const zoom = () => Number(document.querySelector('.leaflet-tile')?.getAttribute('src')?.split('/')[2])

async function search(word: string) {
  await page.getByPlaceholder('请输入地点名称').fill(word)
  await userEvent.keyboard('{Enter}')
}

/** The result that the page closes with. */
async function confirmed() {
  await confirmButton.click()
  return pop.mock.lastCall?.[0]
}

/**
 * Places arrive with a `title` but leave the page with a `name`, so the title is split off here.
 */
const { title: bridgeName, ...bridgeRest } = bridge
const { title: towerName, ...towerRest } = tower
const noNames = { city_name: '', city_code: '', province_name: '', province_code: '' }
/**
 * The search result has one `citycode`, and it is expected in both code fields.
 */
const towerNames = { city_name: '杭州市', city_code: '330100', province_name: '浙江省', province_code: '330100' }

it('begins at the phone’s location and offers the place there', async () => {
  await openPage()
  await expect.element(page.getByText('断桥')).toBeInTheDocument()
  expect(placesAround.mock.lastCall?.[0]).toEqual(phone.position)
  await tap('在地图上选址')
  const place = { name: bridgeName, ...bridgeRest, ...noNames }
  // `city` comes from the phone's location, as this place brings no city of its own. The stored
  // recent place is expected without it.
  expect(await confirmed()).toEqual({ ...place, city: '杭州市' })
  expect(PreferencesStore.getJsonList(traces.of('places'))).toEqual([place])
})

it('offers no place that nobody has chosen, while the phone’s location is on its way or missing', async () => {
  // Holds the location back: the promise stores its `resolve` here once the page asks.
  let tellPlace = (_: LocationResult | undefined) => {}
  vi.mocked(getCurrentLocation).mockReturnValue(new Promise((resolve) => (tellPlace = resolve)))
  await openPage()
  // Neither a tap on the locate button nor a change of network may offer a place while the
  // location is pending.
  await tap('定位当前地址')
  ConnectivityMonitor.changes.next('wifi')
  await expect.element(confirmButton).toBeDisabled()
  tellPlace(undefined)
  await expect.element(page.getByText('定位失败')).toBeVisible()
  await expect.element(confirmButton).toBeDisabled()
  expect(placesAround).not.toHaveBeenCalled()

  // Moving the map counts as choosing a point, so the lookup starts even without a location.
  await pressOnMap('{ArrowRight}')
  await expect.element(confirmButton).toBeEnabled()
  expect(await confirmed()).toMatchObject({ name: bridgeName })
})

it('returns the place chosen from a list, though another one lies nearer', async () => {
  await openPage()
  await search('塔')
  await tap(/雷峰塔/)
  await expect.element(page.getByText('南山路')).toBeVisible()
  await expect.element(confirmButton).toBeEnabled()
  // `placesAround` would answer with 断桥 for the point under the map, and that must not replace the
  // chosen place.
  expect(await confirmed()).toEqual({ name: towerName, ...towerRest, ...towerNames, city: '杭州市' })

  // The same word again, for another of its places.
  await search('塔')
  await expect.element(page.getByRole('button', { name: /雷峰塔/ })).toBeVisible()
})

it('keeps the saved place until the user moves the map, and returns nothing where nothing is found', async () => {
  const { title: name, ...rest } = tower
  await openPage({ name, city: '', ...rest })
  await expect.element(page.getByText('雷峰塔')).toBeVisible()
  // Zooming is not a move to another point, so the saved place has to survive it.
  await pressOnMap('+')
  await expect.poll(zoom).toBe(12)
  // Only a search covers the map with its results.
  await page.getByPlaceholder('请输入地点名称').fill('塔')
  expect(await confirmed()).toMatchObject({ name, ...rest })

  placesAround.mockResolvedValue([])
  await pressOnMap('{ArrowRight}')
  // Exactly one call proves that neither opening with a saved place nor zooming has looked up
  // places: only the arrow key did.
  await vi.waitFor(() => expect(placesAround).toHaveBeenCalledOnce())
  await expect.element(page.getByText('雷峰塔')).not.toBeInTheDocument()
  await expect.element(confirmButton).toBeDisabled()

  placesAround.mockResolvedValue([bridge])
  // A change of network repeats the lookup for the same point, without another move of the map.
  ConnectivityMonitor.changes.next('wifi')
  await expect.element(page.getByText('断桥')).toBeVisible()
})

it('shows the city of the series when the phone gives no location, and offers no place there until the user moves the map', async () => {
  vi.mocked(getCurrentLocation).mockResolvedValue({})
  // This answer never comes, as the test only checks when and where the lookup is made.
  placesAround.mockReturnValue(new Promise(() => {}))
  await openPage({ city: '杭州市' })
  // The city is searched by its own name to find where the map should begin. The mock answers with
  // the tower, so that is where the map stands.
  await vi.waitFor(() => expect(searchPlaces).toHaveBeenCalledWith('杭州市', '杭州市'))
  await tap('在地图上选址')
  await expect.element(confirmButton).toBeDisabled()
  const request = page.getByText('移动地图选择集合地')
  await expect.element(request).toBeVisible()
  expect(placesAround).not.toHaveBeenCalled()

  await pressOnMap('{ArrowRight}')
  await expect.element(request).not.toBeInTheDocument()
  // The right arrow changes only the longitude. The latitude must stay within 0.005 of the
  // tower's, which shows that the map was centred on the search result.
  await expect.poll(() => placesAround.mock.lastCall?.[0].latitude).toBeCloseTo(tower.latitude, 2)
})

it('offers the recent places when the phone gives no location', async () => {
  vi.mocked(getCurrentLocation).mockResolvedValue({})
  const last = { name: towerName, ...towerRest, ...towerNames }
  // The second entry has no coordinates, and must be left out without spoiling the list.
  PreferencesStore.putJsonList(traces.of('places'), [last, { name: '坏的' }])
  await openPage()
  await expect.element(page.getByText('定位权限申请被拒绝，请打开定位权限！')).toBeVisible()
  await expect.element(page.getByText('选择城市')).toBeVisible()
  expect(page.getByText('坏的').elements()).toEqual([])
  await tap(/雷峰塔/)
  // The phone and the page's properties give no city here, so it has to come from the stored
  // place.
  expect(await confirmed()).toEqual({ ...last, city: '杭州市' })
})

it('lets the user name a point that the map service does not know, and searches everywhere without a city', async () => {
  vi.mocked(getCurrentLocation).mockResolvedValue({ position: new MapLatLng(40.7061, -73.9969), city: '' })
  placesAround.mockResolvedValue([])
  // The first search finds the tower and the second finds nothing.
  searchPlaces.mockResolvedValueOnce([{ ...tower, ...names }]).mockResolvedValueOnce([])
  await openPage()
  await search('塔')
  // The phone has a position but an empty city, and the search must pass that on as it is.
  expect(searchPlaces).toHaveBeenLastCalledWith('塔', '')
  await expect.element(page.getByRole('button', { name: /雷峰塔/ })).toBeVisible()
  await search('布鲁克林大桥')
  await expect.element(page.getByText('没有找到相关地点')).toBeVisible()
  // A search without results keeps the earlier ones in the list below its notice.
  await expect.element(page.getByRole('button', { name: /雷峰塔/ })).toBeVisible()

  await tap('在地图上选址')
  const field = page.getByPlaceholder('地图上没有名称，请输入地点名称')
  // The last searched word is suggested as the name, since the user probably looked for this very
  // point.
  await expect.element(field).toHaveValue('布鲁克林大桥')
  await field.fill('')
  await expect.element(confirmButton).toBeDisabled()
  await field.fill('桥头')
  // Without an address from the service, the coordinates stand in for it with five decimals:
  // 40.7061 becomes "40.70610".
  const place = { name: '桥头', address: '40.70610, -73.99690', latitude: 40.7061, longitude: -73.9969 }
  expect(await confirmed()).toMatchObject(place)
})
