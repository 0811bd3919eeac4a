/*
 * Runs the lists of a user's pages in a real browser against mocked requests. The tests
 * concentrate on what happens when a list changes while it is shown: likes, removals, reloads
 * under way, and paging after the server's list has shifted. User '301' is signed in for each
 * test, so the `username` given to a list decides whether it counts as the own one.
 */
import { type ComponentType, useRef } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { eventBus, SeriesChangedEvent, WishListChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { DraftStore } from '@/storage/DraftStore'
import { MyFocusPage } from '@/user/profile/MyFansPage'
import { LikeChangedEvent } from '@/works/toggleLike'
import { LikedListPage } from './LikedListPage'
import { UserSeriesTab } from './UserSeriesTab'
import type { UserTabProps } from './UserTab'
import { WishListPage } from './WishListPage'

// With `spy`, the module keeps its real code and only records calls, so `ApiResponse` still works
// as a class while the tests replace `get`, `post` and `delete` one by one.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * A work by user '201', who is neither the signed-in user nor the owner of a tested list. It
 * starts out liked, so the first tap on its button takes the like back.
 */
const work = (works_id: string) => ({
  ...{
    works_id,
    type: '1',
    username: '201',
    nickname: '林见鹿',
    title: `作品${works_id}`,
    tags: [],
    do_thumb_up: '1',
    liked_cnt: '8',
  },
  imgs: [{ img_url: 'a.jpg', width: '4', height: '1' }],
})
/**
 * There is no `min_price` and the message is empty, which is why the booking test expects an
 * undefined `shown_price`.
 */
const wish = (spu_id: string) => ({
  spu_id,
  title: `心愿${spu_id}`,
  is_online: '0',
  is_deleted: '0',
  imgs: [],
  my_wish_message: {},
})

/** A list in the scroller of its page. */
function ListOf({ username, List }: { username: string; List: ComponentType<UserTabProps> }) {
  // The lists need the element that scrolls, and the fixed height makes it scroll as on a real
  // page.
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <div ref={scroller} style={{ height: 700, overflow: 'auto' }}>
      <List username={username} scroller={scroller} onPulled={() => {}} />
    </div>
  )
}
/**
 * The pattern allows exactly one character after the beginning, so ids must be single characters:
 * '作品a' is found, '作品10' would not be. The result follows the order on the page.
 */
const titles = (beginning: string) =>
  page
    .getByText(new RegExp(`^${beginning}.$`))
    .elements()
    .map((title) => title.textContent)

// The tests change the signed-in user, so it is set anew before each one.
beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  startTestPage()
})

// Both cases start with a and b, take back the like of a and announce a like of c. In the own list
// a goes and c comes first, giving c, b. The list of '302' shows someone else's likes and stays a,
// b.
it.each([
  { whose: '301', left: ['作品c', '作品b'] },
  { whose: '302', left: ['作品a', '作品b'] },
])('updates the likes of $whose only if that is the signed-in user', async ({ whose, left }) => {
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: [work('a'), work('b')] }))
  // The answer to the tap: the like is gone and the count has fallen from 8 to 7.
  vi.mocked(ApiClient.post).mockResolvedValue(
    new ApiResponse('90', { data: { do_thumb_up: '0', content_liked_cnt: '7' } }),
  )
  await render(<ListOf username={whose} List={LikedListPage} />)
  await page.getByRole('button', { name: /赞/ }).first().click()
  // Stands for a like given elsewhere in the app; c was never in the server's answer, so only this
  // event can bring it into the list.
  eventBus.fire(new LikeChangedEvent(WorksItem.fromJson(work('c'))))
  await expect.poll(() => titles('作品')).toEqual(left)
})

// Entry b belongs to the signed-in user although the list is that of '302'. The mocked server
// keeps answering with the old name, so the new one can only come from `currentUser`. The name on
// entry a must stay.
it('shows own entries with the new name right after it was changed', async () => {
  vi.mocked(ApiClient.get).mockResolvedValue(
    new ApiResponse('90', { data: [work('a'), { ...work('b'), username: '301', nickname: '小鱼' }] }),
  )
  await render(<ListOf username="302" List={LikedListPage} />)
  await expect.element(page.getByText('小鱼')).toBeVisible()
  AppGlobals.currentUser = UserProfile.of({ username: '301', nickname: '大鱼' })
  await expect.element(page.getByText('大鱼')).toBeVisible()
  await expect.element(page.getByText('林见鹿')).toBeVisible()
})

// The reload is held open while b is removed, and its answer still contains b, as it would if the
// server had put it together before the deletion. The late answer must add d without bringing b
// back.
it('removes the chosen wish, even if the list loads anew meanwhile', async () => {
  const wishes = (ids: string) => new ApiResponse('90', { data: [...ids].map(wish) })
  // Does nothing until the second request replaces it with that request's `resolve`. Had no reload
  // begun, the call below would have no effect and d would never appear.
  let arrive = (_response: ApiResponse) => {}
  vi.mocked(ApiClient.get)
    .mockResolvedValueOnce(wishes('abc'))
    .mockImplementationOnce(() => new Promise((resolve) => (arrive = resolve)))
  vi.mocked(ApiClient.delete).mockResolvedValue(new ApiResponse('90'))
  await render(<ListOf username="301" List={WishListPage} />)
  await expect.poll(() => titles('心愿')).toHaveLength(3)
  eventBus.fire(new WishListChangedEvent())
  // Counting starts at 0, so this is the button of b.
  await page.getByRole('button', { name: '移除' }).nth(1).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(page.getByText('心愿b')).not.toBeInTheDocument()
  arrive(wishes('abcd'))
  await expect.poll(() => titles('心愿')).toEqual(['心愿a', '心愿c', '心愿d'])
})

// Taking series 0 off sale moves it to the end of the server's list, so the others move up by one
// place. If ten rows were loaded, series 10 would now be at index 9, and a next request starting
// at 10 would miss it.
it('takes a series off sale at once, and skips none when it loads more', async () => {
  const summary = (spu_id: string, is_online = '0') => ({ spu_id, title: `系列${spu_id}`, is_online, monthly: 0 })
  let series = Array.from({ length: 24 }, (_, place) => summary(`${place}`))
  // Cuts the requested range out of `series` as it is at that moment, so later pages reflect the
  // change made by `post`.
  vi.mocked(ApiClient.get).mockImplementation(async (_path, query) => {
    const { range_begin, range_end } = query as Record<string, number>
    return new ApiResponse('90', { data: series.slice(range_begin, range_end) })
  })
  vi.mocked(ApiClient.post).mockImplementation(async (_path, body) => {
    const { spu_id, is_online } = body as { spu_id: string; is_online: string }
    // As the server lists them: those off sale come last.
    series = [...series.filter((one) => one.spu_id !== spu_id), summary(spu_id, is_online)]
    return new ApiResponse('90')
  })
  await render(<ListOf username="301" List={UserSeriesTab} />)
  await page.getByRole('button', { name: '下架' }).first().click()
  await expect.element(page.getByText('系列0', { exact: true })).not.toBeInTheDocument()
  // Collects titles over all polls, since rows need not be on the page at the same time. The goal
  // is 25: the 24 series, series 0 among them again, and the heading of those off sale.
  const seen = new Set<string | null>()
  await expect
    .poll(() => {
      const rows = page.getByText(/^(系列\d+|已下架)$/).elements()
      for (const row of rows) seen.add(row.textContent)
      // Scrolling to the last row makes the list load or draw further ones before the next poll.
      rows.at(-1)?.scrollIntoView()
      return seen.size
    })
    .toBe(25)
})

// The row of the unfinished series comes from the stored draft, not from the server, so it must
// show under a failed load as well. The steps are a failure, a successful retry with an empty
// list, and a failed reload.
it('offers the unfinished series once, even if the list fails to load or to reload', async () => {
  DraftStore.write('NOT_PUBLISH_SERIES', { title: '未完成的系列', route: '', progress: 0.5 })
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  await render(<ListOf username="301" List={UserSeriesTab} />)
  const unfinished = page.getByRole('button', { name: /未完成的系列/ })
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await expect.element(unfinished).toBeVisible()

  // Only the next request succeeds; after it the mock returns to the failing answer set above.
  vi.mocked(ApiClient.get).mockResolvedValueOnce(new ApiResponse('90', { data: [] }))
  await page.getByText('重新加载~').click()
  await expect.element(page.getByText('加载失败')).not.toBeInTheDocument()
  // Forgets the calls so far but keeps the failing answer, so that the count of 1 below means the
  // reload alone.
  vi.mocked(ApiClient.get).mockClear()
  eventBus.fire(new SeriesChangedEvent())
  await expect.poll(() => vi.mocked(ApiClient.get).mock.calls.length).toBe(1)
  // Two frames give the page time to draw the result of the reload; a count taken earlier could
  // miss a second row.
  await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)))
  expect(unfinished.elements()).toHaveLength(1)
  DraftStore.write('NOT_PUBLISH_SERIES', undefined)
})

// Each unfollowing shortens the server's list, so the ranges of later pages must take the missing
// users into account. After two of them, the user formerly at index 10 is at index 8.
it('skips no user when it loads more after some were unfollowed', async () => {
  let followed = Array.from({ length: 24 }, (_, place) => `${place + 1}`)
  vi.mocked(ApiClient.get).mockImplementation(async (_path, query) => {
    const { range_begin, range_end } = query as Record<string, number>
    const data = followed.slice(range_begin, range_end)
    return new ApiResponse('90', {
      data: data.map((name) => ({ username: name, nickname: `友${name}`, do_focus: '1' })),
    })
  })
  vi.mocked(ApiClient.post).mockImplementation(async (_path, body) => {
    followed = followed.filter((name) => name !== (body as { focus_user: string }).focus_user)
    return new ApiResponse('90', { data: { do_focus: '0' } })
  })
  await render(
    <div style={{ height: 600 }}>
      <MyFocusPage username="301" />
    </div>,
  )
  // The second user goes first: once a row has changed its button, the places of the matching
  // buttons after it shift, while those before it keep theirs.
  for (const place of [1, 0]) await page.getByRole('button', { name: '取消关注' }).nth(place).click()
  await expect.poll(() => followed).toHaveLength(22)
  // Collecting starts after the unfollowing, yet 24 names are expected: the 22 still followed and
  // the two unfollowed, whose rows stay in the list.
  const seen = new Set<string | null>()
  await expect
    .poll(() => {
      const rows = page.getByText(/^友\d+$/).elements()
      for (const row of rows) seen.add(row.textContent)
      rows.at(-1)?.scrollIntoView()
      return seen.size
    })
    .toBe(24)
})

it('books a wish, and opens the choice of packages if the wish is outdated', async () => {
  // The path tells the two requests apart: the terms of a series are one object, the wish list is
  // an array.
  vi.mocked(ApiClient.get).mockImplementation(
    async (path) => new ApiResponse('90', { data: path === '/works/series/' ? { spu_id: 'a' } : [wish('a')] }),
  )
  // This answer makes `placeOrder` report the wish as outdated, which sends the page on to the
  // choice of packages.
  const post = vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse(Answer.outdated))
  await render(<ListOf username="301" List={WishListPage} />)
  await page.getByRole('button', { name: /现在预约/ }).click()
  await expect.poll(() => post.mock.lastCall).toEqual(['/orders/generate_order/', { shown_price: undefined }])
  await expect.poll(() => navigator.top?.settings.name).toBe(RouteTable.choosePackagePage)
})
