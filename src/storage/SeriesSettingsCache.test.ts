/*
 * Plays several starts of the app and checks which status each one sends and which categories it
 * ends up with. `stored` stands for the phone's storage and lasts from one start to the next, so
 * the order of the starts matters.
 */
import { afterAll, expect, it, vi } from 'vitest'

const stored = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, text: string) => stored.set(key, text),
})
afterAll(() => {
  vi.unstubAllGlobals()
})

/** Starts the app. Returns the query that it sends, and the categories that it then has. */
async function start(reply: object) {
  // Fresh modules forget the settings in memory. The imports must follow, so that the spy sits on
  // the same `ApiClient` that the cache uses.
  vi.resetModules()
  const { ApiClient, ApiResponse } = await import('@/net/ApiClient')
  const { SeriesSettingsCache } = await import('./SeriesSettingsCache')
  const get = vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { ret: '90', ...reply }))
  await SeriesSettingsCache.refresh()
  return [get.mock.lastCall?.[1], Object.values(SeriesSettingsCache.answersTo('category'))]
}

it('asks for changes only, and for everything when the stored settings cannot be read', async () => {
  const settings = {
    status: '7',
    data: { category: { name: '摄影类目', data: { 1001: '个人写真' } }, limit: { data: '' } },
  }
  expect(await start(settings)).toEqual([{ status: '0' }, ['个人写真']])
  expect(await start({ status: '7' })).toEqual([{ status: '7' }, ['个人写真']])
  // An unreadable answer changes nothing.
  expect(await start({ status: '8', data: { category: { data: null } } })).toEqual([{ status: '7' }, ['个人写真']])
  // Still asks with 7: the status 8 of the unreadable answer was not saved, or its changes would
  // be missed.
  expect(await start({ status: '7' })).toEqual([{ status: '7' }, ['个人写真']])
  // Status 7 is still stored, but without readable settings the cache sends 0.
  stored.set('SERIES_SETTINGS', '{')
  expect(await start(settings)).toEqual([{ status: '0' }, ['个人写真']])
})

it('asks again as long as it has no settings', async () => {
  // Must precede the start, whose retry timer would otherwise be a real one of five seconds.
  vi.useFakeTimers()
  stored.clear()
  expect(await start({})).toEqual([{ status: '0' }, []])
  const { ApiClient, ApiResponse } = await import('@/net/ApiClient')
  const { SeriesSettingsCache } = await import('./SeriesSettingsCache')
  const data = { category: { data: { 1001: '个人写真' } } }
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data }))
  await vi.runAllTimersAsync()
  expect(SeriesSettingsCache.answersTo('category')).toEqual({ 1001: '个人写真' })
  vi.useRealTimers()
})
