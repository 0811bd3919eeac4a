/*
 * Renders entry cards and lists in a browser and checks what they show, which pages they open and
 * which requests they send. Network answers are queued with `answer`, and `requests` and
 * `openPages` read back what a tap led to. The tests on likes and deletions show two lists side by
 * side, since a change made in one has to reach the other. Each test starts from fresh pages and a
 * logged-in user who is not the author.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { ArticleItem } from '@/models/entries/ArticleItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { StoryItem } from '@/models/entries/StoryItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { SeriesDetail } from '@/models/series/SeriesDetail'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { openUserHome } from '@/people/openUserHome'
import { EntryList } from './EntryList'
import { FeedItemCard, isOpenToGuests } from './FeedItemCard'
import { toggleLike } from './toggleLike'

// With `spy`, the real functions stay in place and their calls are recorded. A test replaces
// single answers through `answer`.
vi.mock('@/net/ApiClient', { spy: true })
vi.mock('@/im/database/storeFollow', () => ({ storeFollow: async () => {} }))

const ignore = () => {}
/**
 * Shared by all kinds. A test that logs in as user 201 therefore looks at own entries.
 */
const author = { username: '201', nickname: '林见鹿', title: '五月的风', liked_cnt: '328' }
const kinds = {
  work: WorksItem.of({ ...author, id: 'w1', type: '1', works_type: '0', tags: ['日系'] }),
  story: StoryItem.of({ ...author, id: 't1', type: '4', spu_id: 's1', topic_tags: ['日系'] }),
  article: ArticleItem.of({ ...author, id: 'a1', type: '3', tags: ['日系'] }),
  series: SeriesDetail.of({ ...author, id: 's1', type: '5' }),
}

/**
 * The first page is the one that the app starts on, so an empty list means that nothing was
 * opened.
 */
const openPages = () => navigator.pages.slice(1).map(({ name }) => name)
/**
 * `exact`, because a name otherwise matches any button that merely contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * All posts come first, then all deletions, whatever their order in time. Calls of `get` are not
 * included.
 */
const requests = () => [ApiClient.post, ApiClient.delete].flatMap((send) => vi.mocked(send).mock.calls)

// The recorded calls are cleared first, so that `requests` starts at nothing in each test.
beforeEach(() => {
  vi.clearAllMocks()
  startTestPage()
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
})

/**
 * Serves one call only. A test has to queue an answer before each tap that sends a request.
 */
const answer = (send: 'post' | 'delete', ret: string, data = {}) =>
  vi.mocked(ApiClient[send]).mockResolvedValueOnce(new ApiResponse(ret, { data }, '网络未连接~'))

it.each<[keyof typeof kinds, viewer: string, buttons: string[]]>([
  ['work', '301', ['关注', '更多']],
  ['story', '301', ['关注', '更多']],
  ['article', '301', ['关注', '更多']],
  ['series', '301', ['预约', '更多']],
  ['work', '201', ['更多']],
  ['story', '201', ['更多']],
  ['article', '201', ['更多']],
  ['series', '201', []],
])('shows on the card of a %s, for user %s, the buttons %s', async (kind, viewer, buttons) => {
  AppGlobals.currentUser = UserProfile.of({ username: viewer })
  await render(<FeedItemCard model={kinds[kind]} onAvatarTap={ignore} onDeleted={ignore} />)
  // Keeps the order of this list, not that on the screen, so the expected names are written in the
  // same order.
  const shown = ['关注', '预约', '更多'].filter((name) => button(name).elements().length > 0)
  expect(shown).toEqual(buttons)
})

it.each(Object.entries(kinds))(
  'leads a guest from the card of a %s to the login, without a request',
  async (_, model) => {
    AppGlobals.currentUser = undefined
    await render(<FeedItemCard model={model} onAvatarTap={openUserHome} onDeleted={ignore} />)
    const names = [author.nickname, '更多', /点赞/]
    // The card of a series has a booking button instead, which is not among the names tried here.
    if (!(model instanceof SeriesDetail)) names.push('关注')
    // The circles of an article are open to all.
    if (!isOpenToGuests(model)) names.push('#日系')
    for (const name of names) {
      await page.getByRole('button', { name }).click()
      // Exactly one page may be open. It is closed again before the next button, or the pages
      // would pile up and the comparison would fail.
      expect(openPages()).toEqual([RouteTable.loginMobilePage])
      navigator.pop()
    }
    expect(requests()).toEqual([])
  },
)

it.each<[keyof typeof kinds, tapped: string, opened: string[]]>([
  ['work', '来自星球：', [RouteTable.homeWorkStoryCommentDetailPage]],
  ['article', '来自星球：', []],
  ['article', author.title, [RouteTable.articleDetailPage]],
])('opens from the card of a %s, by a tap on %s, %j', async (kind, tapped, opened) => {
  await render(<FeedItemCard model={kinds[kind]} />)
  // `force` skips the browser driver's checks before the click, so the tap is also made on text
  // that does not react, as in the second row.
  await page.getByText(tapped).click({ force: true })
  expect(openPages()).toEqual(opened)
})

/**
 * Each list gets its own state holder, whose only page is the given array. Two lists are thus
 * linked by nothing but the events they listen to, provided that the caller passes separate copies
 * of the entries.
 */
function renderLists(...lists: FeedEntry[][]) {
  const blocs = lists.map((entries) => {
    const load = async () => ({ entries, hasMore: false })
    return new PagedListBloc<FeedEntry>({ fetchPage: load }, '', { idOf: (entry) => entry })
  })
  return render(
    blocs.map((bloc, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the lists stay where they are
      <div key={place} style={{ height: 500 }}>
        <EntryList bloc={bloc} />
      </div>
    )),
  )
}

/**
 * One string for each heart, with its count and whether it is pressed: "329 true".
 */
const hearts = () =>
  page
    .getByRole('button', { name: /点赞/ })
    .elements()
    .map((heart) => `${heart.textContent} ${heart.ariaPressed}`)

it('counts a like once, and shows it in every list, also a later one from the page of the entry', async () => {
  const work = WorksItem.of({ ...kinds.work })
  await renderLists([work], [WorksItem.of({ ...kinds.work })])
  answer('post', '90', { content_liked_cnt: '329' })
  // The double click stands for an impatient user: the second tap must neither send a request nor
  // take the like back.
  await page.getByRole('button', { name: /点赞/ }).first().dblClick()
  await expect.poll(hearts).toEqual(['329 true', '329 true'])
  expect(requests()).toHaveLength(1)

  // As on the page of the entry.
  answer('post', '90', { content_liked_cnt: '328', do_thumb_up: '0' })
  // `work` is the very object in the first list, so the change starts outside of both lists and
  // still has to show in both.
  toggleLike(work)
  await expect.poll(hearts).toEqual(['328 false', '328 false'])
})

it('leaves the heart as it was when the server refuses, and drops a work that was deleted elsewhere', async () => {
  await renderLists([WorksItem.of({ ...kinds.work })])
  answer('post', Answer.notAllowed)
  await page.getByRole('button', { name: /点赞/ }).click()
  // Waits for the request first. The hearts look the same before the tap, so the next check alone
  // would prove nothing.
  await expect.poll(requests).toHaveLength(1)
  expect(hearts()).toEqual(['328 false'])
  answer('post', Answer.gone)
  await page.getByRole('button', { name: /点赞/ }).click()
  await expect.poll(hearts).toEqual([])
})

it.each([
  ['90', ['一', '三'], undefined],
  [Answer.notBothRated, ['一', '二', '三'], '双方互评后才可以删除哟~'],
  ['0', ['一', '二', '三'], '操作失败'],
])('shows the right stories after a deletion with the answer %s', async (ret, titles, message) => {
  // The author of the stories, whose menu offers 删除.
  AppGlobals.currentUser = UserProfile.of({ username: '201' })
  // A function, so that each list gets objects of its own. The id equals the title, which makes
  // the request at the end easy to read.
  const stories = () => ['一', '二', '三'].map((title) => StoryItem.of({ ...kinds.story, id: title, title }))
  await renderLists(stories(), stories())
  answer('delete', ret)
  // Counted from 0 over both lists, so this is the menu of 二 in the first list.
  await button('更多').nth(1).click()
  await button('删除').click()
  // Else the next case would also find this menu, which is still closing.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  if (message) await expect.element(page.getByRole('alert')).toHaveTextContent(message)
  const shown = () =>
    page
      .getByRole('heading')
      .elements()
      .map((title) => title.textContent)
  // The titles twice, once for each list: a deletion has to reach the list where nobody tapped,
  // and a refused one must change neither.
  await expect.poll(shown).toEqual([...titles, ...titles])
  expect(requests()).toEqual([['/comments/consumer_feedback/', { story_id: '二' }]])
})

// The path and the name of the id differ by kind. `as const` keeps the kinds as literals, so that
// they can index `kinds`.
it.each([
  ['work', '/works/up_works/', { works_id: 'w1' }],
  ['article', '/works/up_article/', { article_id: 'a1' }],
] as const)('deletes an own %s by %s', async (kind, path, ids) => {
  AppGlobals.currentUser = UserProfile.of({ username: '201' })
  await renderLists([kinds[kind]])
  answer('delete', '90')
  await button('更多').click()
  await button('删除').click()
  await expect.poll(requests).toEqual([[path, ids]])
})
