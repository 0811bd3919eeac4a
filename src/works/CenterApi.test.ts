import type { Entry } from '@server/tables/entries'
import { startTestServer } from '@server/testing'
import { expect, it } from 'vitest'
import { LoadEvent, LoadMoreEvent } from '@/core/bloc/events'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { DataState } from '@/core/bloc/states'
import type { StoryItem } from '@/models/entries/StoryItem'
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
  server.interfere = ({ request }) => void request.raw.socket.destroy()
  expect(await api.loadMoreList(path, params)).toBeUndefined()
  server.interfere = undefined
  while (add(await api.loadMoreList(path, params))) expect(seen.size).toBeLessThanOrEqual(count)
  expect(seen.size).toBe(count)
})

it('misses nothing behind entries that were deleted', async () => {
  const { server, address } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  initHttpClient()
  const { entries } = server.store.tables
  const bloc = new PagedListBloc(new CenterApi(), '/comments/all_story/', { idOf: (story: StoryItem) => story.id })
  const shown = () => (bloc.state as DataState).list as StoryItem[]
  const remove = async (story: StoryItem) => {
    entries.put({ ...(entries.get(story.id ?? '') as Entry), isDeleted: true })
    await bloc.drop(story)
  }
  await bloc.add(new LoadEvent({ key: { spu_id: 's1007' } }))
  for (const story of shown().slice(0, 3)) await remove(story)
  await bloc.add(new LoadMoreEvent())
  await bloc.add(new LoadMoreEvent())
  expect(shown()).toHaveLength(42)
  await remove(shown()[0] as StoryItem)
  await bloc.add(new LoadMoreEvent())
  expect(bloc.state).toMatchObject({ count: 0 })
})
