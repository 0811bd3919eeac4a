import { startTestServer } from '@server/testing'
import { expect, it } from 'vitest'
import { initHttpClient } from '@/net/ApiClient'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { CenterApi } from './CenterApi'

it.each([
  ['/comments/all_story/', 45],
  ['/works/series_wall/', 130],
])('brings all of %s, page by page, also when one gets lost', async (path, count) => {
  const { server, address } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  initHttpClient()
  const api = new CenterApi()
  const params = { spu_id: 's1007', username: '100000201' }
  const seen = new Set<unknown>()
  const add = (page: Awaited<ReturnType<CenterApi['refreshList']>>) => {
    for (const entry of page?.entries ?? []) seen.add(entry.id ?? entry.img_url)
    return page?.count
  }
  expect(add(await api.refreshList(path, params))).toBe(20)
  server.interfere = ({ request }) => request.raw.socket.destroy()
  expect(await api.loadMoreList(path, params)).toBeUndefined()
  server.interfere = undefined
  while (add(await api.loadMoreList(path, params))) expect(seen.size).toBeLessThanOrEqual(count)
  expect(seen.size).toBe(count)
})
