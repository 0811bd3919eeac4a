import { startTestServer } from '@server/testing'
import { beforeEach, expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import type { CircleItem } from '@/models/entries/CircleItem'
import { UserProfile } from '@/models/UserProfile'
import { commonHeaders } from '@/net/exchange'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { fetchOneCircle } from '@/works/circleRequests'
import { CircleListBloc } from './CircleListBloc'
import { toggleMembership } from './toggleMembership'

const name = '海边'

beforeEach(async () => {
  const { server, address, visitor } = await startTestServer()
  // Not every server sends the ids of circles.
  server.interfere = async (_, answer) => {
    const data = await answer()
    return Array.isArray(data) ? data.map(({ circle_id, ...circle }) => circle) : data
  }
  PreferencesStore.putString('HANDLEINPUTIP', address)
  await visitor.login('100000301')
  commonHeaders.cookie = visitor.cookie
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
})

async function openLists() {
  const lists = {
    joined: new CircleListBloc('/works/focus_circles/'),
    unjoined: new CircleListBloc('/works/unfocus_circles/'),
    hot: new CircleListBloc('/works/hot_circles/'),
    found: new CircleListBloc('/works/one_circle_base/'),
  }
  for (const list of Object.values(lists)) await list.load(name)
  return lists
}

type Lists = Awaited<ReturnType<typeof openLists>>

const find = (list: CircleListBloc) => list.loaded.find((circle) => circle.circle_name === name)

/** The contents of the lists, sorted, because their order does not matter. */
const contents = (lists: Lists) =>
  Object.values(lists).map((list) =>
    list.loaded.map(({ circle_name, in_circles, num }) => `${circle_name} ${in_circles} ${num}`).sort(),
  )

it.each<[door: string, find: (lists: Lists) => unknown]>([
  ['the circles tab or the home strip', ({ unjoined }) => find(unjoined)],
  ['the hot circles', ({ hot }) => find(hot)],
  ['the search', ({ found }) => find(found)],
  ['a tag', () => fetchOneCircle(name)],
])('joins and leaves a circle opened from %s, in every list, once', async (_, openFrom) => {
  const lists = await openLists()
  const circle = (await openFrom(lists)) as CircleItem
  for (const membership of ['1', '0']) {
    toggleMembership(circle)
    await expect.poll(() => find(lists.found)?.in_circles).toBe(membership)
    expect(contents(lists)).toEqual(contents(await openLists()))
    expect((membership === '1' ? lists.joined : lists.unjoined).loaded[0]).toBe(circle)
  }
})
