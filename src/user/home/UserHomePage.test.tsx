/*
 * Renders the user page in a real browser with the requests replaced by prepared answers. The
 * cases cover which tabs, buttons and menu each kind of viewer gets, how events change the numbers
 * while answers are late, what appears when a user is unknown or the request fails, and how a
 * loaded profile reaches the signed-in user. Each test starts as a guest with the default answers
 * and signs in if it needs to. Events are fired straight on the event bus, as other pages would
 * do.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { eventBus, FollowChangedEvent, LikesReceivedEvent } from '@/core/eventBus'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { LikeChangedEvent } from '@/works/toggleLike'
import { UserHomePage } from './UserHomePage'

// With spy, the module keeps its real code, so ApiResponse still works as a class while
// ApiClient.get can be given other answers.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * The keys are the usernames, so that the answer can look up a user by the username in the query.
 */
const people: Record<string, object> = {
  201: { username: '201', nickname: '林见鹿', is_show_camerist: '1', fans_cnt: '36', liked_cnt: '5', do_focus: '0' },
  301: { username: '301', nickname: '小鱼', is_show_camerist: '0', focus_cnt: '9' },
}

/** Answers for users; their lists are empty. */
const answer = async (path: string, query?: object) => {
  const { username = '' } = (query ?? {}) as { username?: string }
  // Paths other than the user's own record get an empty list, so the tabs render without entries.
  return new ApiResponse('90', { data: path === '/usr/center/' ? people[username] : [] })
}
/**
 * The mode is given apart from the person, because the same photographer is tested in both modes.
 */
const signIn = (username: string, localType: string) => {
  AppGlobals.currentUser = UserProfile.fromJson({ ...people[username], localType })
}

// The reset also drops the answers that an earlier test put in place of the default ones.
beforeEach(() => {
  vi.mocked(ApiClient.get).mockReset().mockImplementation(answer)
  AppGlobals.currentUser = undefined
  startTestPage()
})

const works = ['作品', '预约', '赞过']
const stories = ['故事', '心愿', '赞过']
const visitor = ['返回', '分享', '关注', '发消息']

it.each([
  {
    who: 'a customer',
    me: ['301', '0'],
    shown: '301',
    from: 1,
    tabs: stories,
    buttons: ['认证摄影师'],
    menu: '我的预约',
  },
  {
    who: 'a photographer',
    me: ['201', '1'],
    shown: '201',
    from: 1,
    tabs: works,
    buttons: ['切换模式'],
    menu: '云选片',
  },
  {
    who: 'he as a customer',
    me: ['201', '0'],
    shown: '201',
    from: 1,
    tabs: stories,
    buttons: ['切换模式'],
    menu: '我的礼券',
  },
  {
    who: 'himself from a card',
    me: ['201', '0'],
    shown: '201',
    from: 0,
    tabs: works,
    buttons: ['分享', '编辑个人资料'],
  },
  { who: 'another photographer', me: ['301', '0'], shown: '201', from: 0, tabs: works, buttons: visitor },
  { who: 'another customer', me: ['201', '1'], shown: '301', from: 0, tabs: stories, buttons: visitor },
  { who: 'a photographer as a guest', me: [], shown: '201', from: 0, tabs: works, buttons: visitor },
])('shows tabs, buttons and menu for $who', async ({ me: [name, mode], shown, from, tabs, buttons, menu }) => {
  // The guest's case has an empty list here, so nobody is signed in.
  if (name && mode) signIn(name, mode)
  await render(<UserHomePage model={{ username: shown }} from={from} />)
  await expect.element(page.getByRole('tab').first()).toBeVisible()
  expect(
    page
      .getByRole('tab')
      .elements()
      .map((tab) => tab.textContent),
  ).toEqual(tabs)
  // The exact match is needed: on another user's page, 关注 is also part of the name of the button
  // with the number of followed users.
  for (const label of buttons)
    await expect.element(page.getByRole('button', { name: label, exact: true })).toBeVisible()
  const opener = page.getByRole('button', { name: '菜单' })
  // Cases without a menu entry are those opened from a card, where the menu button must be
  // missing. The test ends here for them.
  if (!menu) return expect(opener.query()).toBeNull()
  await opener.click()
  // The chosen page opens when the menu has closed.
  await page.getByRole('button', { name: menu }).click()
  await expect.element(page.getByRole('navigation')).not.toBeInTheDocument()
})

/**
 * The number comes before the caption in the button's name, so the pattern is tied to the end. On
 * another user's page 关注 would match the follow button as well; it is used here only for the own
 * page.
 */
const count = (caption: string) => page.getByRole('button', { name: new RegExp(`${caption}$`) })

it('updates the numbers only for events of the shown user, even while a request is pending', async () => {
  signIn('301', '0')
  await render(<UserHomePage model={{ username: '201' }} from={0} />)
  await expect.element(count('粉丝')).toHaveTextContent('36')
  // Collects the resolve functions of the requests, so that the test decides when each one is
  // answered.
  const late: ((response: ApiResponse) => void)[] = []
  vi.mocked(ApiClient.get).mockImplementation(() => new Promise((resolve) => late.push(resolve)))
  for (const username of ['202', '201']) eventBus.fire(new LikeChangedEvent(WorksItem.of({ username })))
  // Two likes were fired, but only the one for an entry of user 201 may lead to a request.
  await vi.waitFor(() => expect(late).toHaveLength(1))
  eventBus.fire(new FollowChangedEvent('202', true))
  eventBus.fire(new FollowChangedEvent('201', true))
  await expect.element(page.getByRole('button', { name: '已关注' })).toBeVisible()
  // The follow is counted at once, 36 + 1 = 37, although the request is still open.
  await expect.element(count('粉丝')).toHaveTextContent('37')

  // The first answer was written before the follow.
  const old = { ...people['201'], liked_cnt: '6' }
  late[0]?.(new ApiResponse('90', { data: old }))
  // The late answer still says 36 fans and not followed. The page has to ask a second time instead
  // of settling on it.
  await vi.waitFor(() => expect(late).toHaveLength(2))
  // This answer holds both changes, the sixth like and the follow, so the number of likes and the
  // follow button can be checked together.
  late[1]?.(new ApiResponse('90', { data: { ...old, do_focus: '1', fans_cnt: '37' } }))
  await expect.element(count('获赞')).toHaveTextContent('6')
  await expect.element(page.getByRole('button', { name: '已关注' })).toBeVisible()
})

it('distinguishes an unknown user from a network fault, and shows the own page without an answer', async () => {
  // Only the request for the user is refused; the lists are still answered as usual.
  vi.mocked(ApiClient.get).mockImplementation(async (path, query) =>
    path === '/usr/center/' ? new ApiResponse(Answer.noSuchUser) : answer(path, query),
  )
  const other = await render(<UserHomePage model={{ username: '9' }} from={0} />)
  await expect.element(page.getByText('没有此用户')).toBeVisible()
  await other.unmount()

  // Here each request fails, whatever its path, and the text must differ from the one for an
  // unknown user.
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  const lost = await render(<UserHomePage model={{ username: '201' }} from={0} />)
  await expect.element(page.getByText('加载失败')).toBeVisible()
  await lost.unmount()

  signIn('301', '0')
  // A promise that never settles: the name and the 9 below can only come from the signed-in user,
  // whom the page shows from the start as a tab.
  vi.mocked(ApiClient.get).mockReturnValue(new Promise(() => {}))
  await render(<UserHomePage model={{ username: '301' }} from={1} />)
  await expect.element(page.getByText('小鱼')).toBeVisible()
  await expect.element(count('关注')).toHaveTextContent('9')
})

it('updates the name of the signed-in user after a change on another phone', async () => {
  // Starts with an outdated nickname, while the prepared answer holds the current one. That answer
  // has no localType, so the final check also proves that the mode survives the update.
  AppGlobals.currentUser = UserProfile.fromJson({ ...people['201'], nickname: '旧名', localType: '0' })
  await render(<UserHomePage model={{ username: '201' }} from={1} />)
  eventBus.fire(new LikesReceivedEvent('5'))
  await vi.waitFor(() => expect(AppGlobals.currentUser).toMatchObject({ nickname: '林见鹿', localType: '0' }))
})
