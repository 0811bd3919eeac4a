/*
 * Renders the page of a work with mocked answers from the server. The tests cover a failed and
 * repeated loading of comments, the closing of the page for a deleted work, and the arguments that
 * the booking button passes on. Each test opens the page with its own copy of `work`, changed by a
 * few fields.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { WorkStoryDetailPage } from './WorkStoryDetailPage'

// Keeps the real code and only makes it observable, so `ApiResponse` works as usual while
// `ApiClient.get` can be given answers.
vi.mock('@/net/ApiClient', { spy: true })

const work = { id: 'w1', type: '1', username: '201', nickname: '林见鹿', title: '五月的风', tags: ['日系'] }

beforeEach(() => {
  startTestPage()
  // Not the author, who is 201: the card with the reward is left out for one's own work.
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  // Every GET fails unless a test sets another answer, so what the page shows of the work comes
  // from its model.
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0', {}, '网络连接超时~'))
})

const open = (more: Partial<WorksItem> = {}) =>
  render(
    <div style={{ position: 'absolute', inset: 0 }}>
      <WorkStoryDetailPage model={WorksItem.of({ ...work, ...more })} />
    </div>,
  )

it('shows the work if its comments fail to load, and can load them again', async () => {
  await open()
  await expect.element(page.getByRole('heading', { name: '五月的风' })).toBeVisible()
  // Set before the tap, so that the second attempt succeeds with an empty list.
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: [] }))
  await page.getByRole('button', { name: /重新加载/ }).click()
  await expect.element(page.getByText('还没有评论，快来抢沙发吧~')).toBeVisible()
})

it('closes when the work was deleted on another phone', async () => {
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse(Answer.gone, {}, '内容不存在'))
  // Gives the navigator a page to close. `render` draws the page on its own, so the closing is
  // seen by `canPop` turning false.
  navigator.push(RouteTable.homeWorkStoryCommentDetailPage, { model: WorksItem.of({ ...work }) })
  await open()
  await expect.poll(() => navigator.canPop).toBe(false)
  await expect.element(page.getByText('内容不存在')).toBeVisible()
})

// Each row holds the changed fields of the work and a part of the expected booking arguments. The
// same `shareUser` is passed on in the first row and not in the third: only `shareKind` differs.
it.each<[string, Partial<WorksItem>, object]>([
  [
    'with the friend who recommended it, even after the user has shared the work',
    { relate_id: 's7', shareUser: '304', shareKind: 'recommended' },
    { spu_id: 's7', share_user: '304', activityType: BookingSource.friendsLink },
  ],
  ['without a friend', { relate_id: 's7' }, { goodDetailType: 'Order', spu_id: 's7' }],
  [
    'without the friend who only shared it',
    { relate_id: 's7', shareUser: '304' },
    expect.not.objectContaining({ share_user: '304' }),
  ],
  ['at its photographer, without a series', { relate_id: '' }, { from: 0, model: { username: '201' } }],
])('books %s', async (_, more, booking) => {
  await open(more)
  const share = page.getByRole('button', { name: /立刻分享/ })
  // The button promises a reward, which only a booking of the work's series can bring.
  expect(share.elements()).toHaveLength(more.relate_id ? 1 : 0)
  // Opens and cancels the sharing before the booking, so that the first row also shows that the
  // friend is kept.
  if (more.relate_id) {
    await share.click()
    await page.getByRole('button', { name: '取消' }).click()
  }
  // Without `exact`, longer names that contain 预约 would match too.
  await page.getByRole('button', { name: '预约', exact: true }).click()
  expect(navigator.top?.settings.arguments).toMatchObject(booking)
})
