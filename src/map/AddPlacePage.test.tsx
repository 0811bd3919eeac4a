/*
 * Plays one visit to the page in a browser, with the phone's location held back until the test
 * releases it. The order matters: a search without a city, the late location, a failed search, a
 * choice, and last the cleared field, which relies on the position received earlier.
 */
import { expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { getCurrentLocation } from '@/platform/map/LocationChannel'
import type { LocationResult } from '@/platform/map/LocationResult'
import { mapSdk } from '@/platform/map/mapSdk'
import { MapLatLng } from '@/platform/map/mapTypes'
import { AddPlacePage } from './AddPlacePage'

// With `spy`, the module keeps its real code, but its exports can be mocked for each test.
vi.mock('@/platform/map/LocationChannel', { spy: true })

const position = new MapLatLng(30.2317, 120.1485)

it('searches again in the city of the phone when that comes late, and shows nearby places once the field is cleared', async () => {
  startTestPage()
  const pop = vi.spyOn(navigator, 'pop').mockReturnValue()
  // A placeholder for the type checker: the promise below replaces it at once with its `resolve`.
  let tellPlace = (_: LocationResult) => {}
  const phone = new Promise<LocationResult>((resolve) => {
    tellPlace = resolve
  })
  vi.mocked(getCurrentLocation).mockReturnValue(phone)
  const placesAround = vi.spyOn(mapSdk, 'placesAround').mockResolvedValue([{ title: '花港观鱼', ...position }])
  const searchPlaces = vi.spyOn(mapSdk, 'searchPlaces').mockResolvedValue([{ title: '雷峰塔', ...position }])
  await render(<AddPlacePage />)
  const search = async (word: string) => {
    await page.getByPlaceholder('搜索地址').fill(word)
    await userEvent.keyboard('{Enter}')
  }

  await search('塔')
  await expect.element(page.getByText('雷峰塔')).toBeVisible()
  // The page knows no city yet, so the search goes out with 北京.
  expect(searchPlaces).toHaveBeenCalledExactlyOnceWith('塔', '北京')
  tellPlace({ position, city: '杭州市' })
  await expect.element(page.getByText('杭州市')).toBeVisible()
  await expect.poll(() => searchPlaces.mock.lastCall).toEqual(['塔', '杭州市'])
  // A search is on screen, so the late location must repeat that search and not replace its
  // results with nearby places.
  expect(placesAround).not.toHaveBeenCalled()

  searchPlaces.mockRejectedValue(new Error('no answer'))
  await search('桥')
  await expect.element(page.getByText('加载失败')).toBeVisible()
  // The failed search has left the earlier results in the list, and they can still be chosen.
  await page.getByRole('button', { name: '雷峰塔' }).click()
  expect(pop.mock.lastCall?.[0]).toMatchObject({ title: '雷峰塔', position })

  // The failed word still counts as searched, so clearing the field switches to the places near
  // the stored position.
  await page.getByRole('button', { name: '清空' }).click()
  await expect.element(page.getByText('花港观鱼')).toBeVisible()
})
