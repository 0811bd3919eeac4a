/*
 * Renders the invitation page in a browser, with a canned reply in place of the server's. The
 * first test opens each tab and compares the lines about the invited people, the activity that was
 * requested and what the share button hands to `SharePanel`. The second lets the request fail,
 * then expects a retry button that brings the content. `beforeEach` sets a successful answer,
 * which a test may replace before it opens the page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { HomeInvitationActivityPage } from './HomeInvitationActivityPage'
import { SharePanel } from './SharePanel'

// With `spy` the real module stays in use, so `ApiResponse` can still be constructed, while
// `answer` replaces the result of `ApiClient.get`.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * The third photographer has 'yes' where `flag` accepts only a boolean. No expected line mentions
 * this entry, so an unreadable one has to vanish without taking the others along.
 */
const reply = {
  ...{ my_camerist_code: 'P7H3QD', my_consumer_code: 'K2M9XR', num: '1', cover: '', total_bill_cnt: '117.97' },
  ...{ camerist_ac_over: true, money_cnt: '1198.00' },
  camerist_list: [
    { nickname: '陈一帆', register_success_tm: '2026-05-01 10:00:00', order_money: '899.00', attended: true },
    { nickname: '程小北', register_success_tm: '2026-05-04 11:02:00', attended: false },
    { nickname: '不可读', attended: 'yes' },
  ],
  consumer_list: [
    {
      nickname: '宋晚',
      register_tm: '2026-03-21 19:40:12',
      order_money: '599.00',
      share_money: '17.97',
      attended: true,
    },
    { nickname: '阿澄', register_tm: '2026-04-02 08:00:00', attended: false },
  ],
}

const open = (index?: 0 | 1) => {
  const look = { page: <HomeInvitationActivityPage index={index} />, transition: PageRouteType.fade, duration: 0 }
  navigator.start(() => look, RouteTable.homeInvitationActivityPage)
  return render(<PageStack />)
}

const answer = (response: ApiResponse) => vi.mocked(ApiClient.get).mockResolvedValue(response)

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '301', nickname: '小鱼' })
  answer(new ApiResponse('90', { data: reply }))
})

// The first line of tab 0 comes from `camerist_ac_over` and `money_cnt`, not from the list, hence
// three lines for two readable photographers.
it.each([
  [
    0 as const,
    'P7H3QD',
    [
      '摄影师：已完成累计订单金额满1198.00元，奖励100元。',
      '陈一帆：完成第一笔交易金额899.00',
      '程小北：2026-05-04 11:02:00已认证Quovix全球摄影师。',
    ],
  ],
  [
    1 as const,
    'K2M9XR',
    ['宋晚：已交易成功，金额599.00元，奖励17.97元已到账。', '阿澄：2026-04-02 08:00:00已注册Quovix。'],
  ],
])('shows in tab %i the result of each invitation, and shares the code %s', async (index, code, records) => {
  const share = vi.spyOn(SharePanel, 'share').mockResolvedValue()
  const screen = await open(index)
  await expect.element(page.getByText('可提现117.97元')).toBeVisible()
  // `~` takes only later siblings of the heading, which keeps the paragraphs of the offer and the
  // code out.
  const texts = [...screen.container.querySelectorAll('h2 ~ p')].map((line) => line.textContent)
  expect(texts).toEqual(records)
  // The activities count against the tabs: tab 0 asks for '1', tab 1 for '0'.
  expect(ApiClient.get).toHaveBeenLastCalledWith('/activity/join_activity_v1/', { activity_type: String(1 - index) })
  await page.getByRole('button', { name: '发送邀请海报' }).click()
  expect(share).toHaveBeenLastCalledWith(expect.objectContaining({ code, username: '301', num: '1', tab: index }))
})

it('says that it could not be loaded, and tries again', async () => {
  answer(new ApiResponse('0'))
  await open()
  const retry = page.getByRole('button', { name: '重新加载' })
  await expect.element(retry).toBeVisible()
  // Has to precede the tap, or the second attempt would get the failed answer again.
  answer(new ApiResponse('90', { data: reply }))
  await retry.click()
  await expect.element(page.getByText('P7H3QD')).toBeVisible()
})
