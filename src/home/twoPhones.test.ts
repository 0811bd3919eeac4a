import { startTestServer } from '@server/testing'
import { beforeEach, expect, it, vi } from 'vitest'
import { eventBus, FollowChangedEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { commonHeaders } from '@/net/exchange'
import { toggleFollow } from '@/people/toggleFollow'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { LikeChangedEvent, toggleLike } from '@/works/toggleLike'

vi.mock('@/im/database/storeFollow', () => ({ storeFollow: async () => {} }))

beforeEach(async () => {
  const { address, visitor } = await startTestServer()
  PreferencesStore.putString('HANDLEINPUTIP', address)
  await visitor.login('100000306')
  commonHeaders.cookie = visitor.cookie
  AppGlobals.currentUser = UserProfile.of({ username: '100000306' })
})

/** Loads the first entry of the feed, as another phone would. */
async function load() {
  const { data } = await ApiClient.get('/main/recommend/', { range_begin: 0, range_end: 10 })
  return readFeedEntry((data as unknown[])[0])
}

it('keeps a follow and a like that two phones of the same account have set', async () => {
  const [other, old] = [await load(), await load()]
  const told: unknown[] = []
  eventBus.on(FollowChangedEvent).subscribe(({ isFollowed }) => told.push(isFollowed))
  eventBus.on(LikeChangedEvent).subscribe(({ item }) => told.push(item.do_thumb_up))
  for (const entry of [other, old]) {
    toggleFollow(entry)
    toggleLike(entry)
    await expect.poll(() => told).toHaveLength(2)
    expect(told.splice(0)).toEqual(expect.arrayContaining(['1', true]))
  }
  expect(await load()).toMatchObject({ do_focus: '1', do_thumb_up: '1', liked_cnt: old.liked_cnt })
})
