/*
 * Checks the links that the chooser hands to the phone. The platform, the phone's location and
 * both link openers are mocked, so no app opens and each link can be compared as text. The table
 * covers the link formats, and the last test goes through the sheet itself.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { isIos } from '@/platform/isIos'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import { MapLatLng } from '@/platform/map/mapTypes'
import { openMapLink } from '@/platform/openMapLink'
import { openUrl } from '@/platform/openUrl'
import { installedMapApps, MapAppChooser, openMapNavigation, ThirdMapType } from './MapAppChooser'

// With `spy` the module keeps its real function, yet a test can set what it returns.
vi.mock('@/platform/isIos', { spy: true })
vi.mock('@/platform/openMapLink', () => ({ openMapLink: vi.fn(async () => true) }))
vi.mock('@/platform/openUrl', () => ({ openUrl: vi.fn(() => true) }))
vi.mock('@/platform/map/LocationChannel', () => ({ getCurrentLocation: vi.fn() }))

/**
 * A whole number on purpose: the links must write it as 40.0, not 40.
 */
const to = new MapLatLng(40, 116.4)
const from = new MapLatLng(39.9, 116.25)
const { baidu, gaode, tengxun, google, apple } = ThirdMapType

// Clearing forgets the calls but not the return values, so the platform is set back to Android for
// each test.
beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(isIos).mockReturnValue(false)
})

it.each([
  [
    baidu,
    'Android',
    'baidumap://map/direction?origin=39.9,116.25&destination=40.0,116.4&coord_type=gcj02&mode=driving&src=hulorinsheying',
  ],
  [
    gaode,
    'iOS',
    'iosamap://path?sourceApplication=hulorinsheying&slat=39.9&slon=116.25&dlat=40.0&dlon=116.4&dev=0&t=1',
  ],
  [
    gaode,
    'Android',
    'amapuri://route?sourceApplication=hulorinsheying&slat=39.9&slon=116.25&dlat=40.0&dlon=116.4&dev=0&t=1',
  ],
  [
    tengxun,
    'iOS',
    'qqmap://map/routeplan?type=drive&policy=0&referer=hulorinsheying&fromcoord=39.9,116.25&tocoord=40.0,116.4',
  ],
  [
    google,
    'iOS',
    'comgooglemaps://?x-source=hulorinsheying&x-success=MapJump://&saddr=&daddr=40.0,116.4&directionsmode=driving',
  ],
  [google, 'Android', 'google.navigation:q=40.0,116.4'],
])('opens %s on %s', async (type, platform, link) => {
  // Must come before the call, because the link asks for the platform while it is built.
  vi.mocked(isIos).mockReturnValue(platform === 'iOS')
  await openMapNavigation(type, to, from)
  expect(openMapLink).toHaveBeenCalledWith(link)
})

it('offers each platform its apps', () => {
  expect(installedMapApps()).toEqual([baidu, gaode, tengxun, google])
  vi.mocked(isIos).mockReturnValue(true)
  expect(installedMapApps()).toEqual([baidu, gaode, tengxun, google, apple])
  // Needs no `await`: for this type `openUrl` is called before the function first waits, so the
  // next line already sees the call.
  openMapNavigation(apple, to)
  expect(openUrl).toHaveBeenCalledWith(expect.stringContaining('?daddr=40.0,116.4'))
})

it('does not wait for the phone’s location, and tells the user when no app opens', async () => {
  // This promise never settles. A chooser that waited for it would open nothing after the tap.
  vi.mocked(getCurrentLocation).mockReturnValue(new Promise(() => {}))
  vi.mocked(openMapLink).mockResolvedValue(false)
  MapAppChooser.show(to)
  await page.getByRole('button', { name: '高德地图' }).click()
  // The destination follows the source directly, which shows that `slat` and `slon` were left out.
  expect(openMapLink).toHaveBeenCalledWith(expect.stringContaining('hulorinsheying&dlat=40.0'))
  await expect.element(page.getByText('请安装第三方地图导航')).toBeVisible()
})
