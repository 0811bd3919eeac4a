/*
 * Runs `CenterApi` against a test server with its own tables. The first test fetches pages by
 * number and repeats one that was lost on the way; the second goes through `PagedListBloc` and
 * deletes stories between two pages. Both compare the number of entries at the end with the number
 * the server holds.
 */
import type { Entry } from '@server/tables/entries'
import { startTestServer } from '@server/testing'
import { expect, it } from 'vitest'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { DataState } from '@/core/bloc/states'
import type { StoryItem } from '@/models/entries/StoryItem'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { CenterApi } from './CenterApi'

it.each([
  ['/comments/all_story/', 45],
  ['/works/series_wall/', 130],
])('loads all of %s page by page, also after a lost page', async (path, count) => {
  const { server, address } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  const api = new CenterApi()
  const params = { spu_id: 's1007', username: '100000201' }
  const seen = new Set<unknown>()
  const load = async (number: number) => {
    const page = await api.fetchPage(path, number, params)
    // Entries without an id are told apart by the address of their image. The set ignores repeats,
    // so its size counts different entries.
    for (const entry of page?.entries ?? []) seen.add(entry.id ?? entry.img_url)
    return page?.hasMore
  }
  expect(await load(1)).toBe(true)
  server.interfere = ({ request }) => void request.raw.socket.destroy()
  expect(await load(2)).toBeUndefined()
  server.interfere = undefined
  // Starts again at page 2, the one that was lost. The last page adds its entries before its
  // `hasMore` of false ends the loop.
  for (let number = 2; await load(number); number++) expect(seen.size).toBeLessThanOrEqual(count)
  expect(seen.size).toBe(count)
})

it('skips no entry after others were deleted', async () => {
  const { server, address } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  const { entries } = server.store.tables
  const bloc = new PagedListBloc(new CenterApi(), '/comments/all_story/', { idOf: (story: StoryItem) => story.id })
  const shown = () => bloc.loaded
  // Deletes on the server and in the list alike, as after a deletion by the user.
  const remove = (story: StoryItem) => {
    entries.put({ ...(entries.get(story.id ?? '') as Entry), isDeleted: true })
    bloc.drop(story)
  }
  await bloc.load({ spu_id: 's1007' })
  for (const story of shown().slice(0, 3)) remove(story)
  while ((bloc.state as DataState).hasMore) await bloc.loadMore()
  // The 45 stories less the three deleted ones. If the next page were counted from the old length
  // of the list, the stories that moved up would be missing here.
  expect(shown()).toHaveLength(42)
})
