import { beforeEach, expect, it, vi } from 'vitest'
import { eventBus, ShowTabEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { handlePushPayload } from './openNotification'

vi.mock('@/platform/showToast', () => ({ showToast: vi.fn() }))

const me = ChatConversation.of({ username: '100000301', nickname: '小鱼' })
const deer = ChatConversation.of({ username: '100000201', nickname: '林见鹿' })
const group = ChatConversation.of({ username: 'g1', user_type: '2', members: '100000201,100000301' })

beforeEach(async () => {
  startTestPage()
  navigator.push(RouteTable.securityCenterPage)
  AppGlobals.currentUser = UserProfile.of({ username: me.username })
  AppGlobals.switchTablesTo('100000301')
  await ChatContactDao.upsertAll([me, deer, group])
  const work = new ApiResponse('90', { data: { type: '1', works_id: 'w1', tags: [] } })
  vi.spyOn(ApiClient, 'get').mockResolvedValue(work)
})

/** The pages above the main page, with the members of a chat. */
const open = () =>
  navigator.pages.slice(1).map(({ name, arguments: { members } }) => {
    const people = members as ChatConversation[] | undefined
    return people ? `${name} ${people.map(({ username }) => username)}` : name
  })

const { securityCenterPage: above, chatPage, homeWorkStoryCommentDetailPage: workPage } = RouteTable

it.each([
  ['a message', { port: 'advice', id: '100000201' }, 2, [above, `${chatPage} 100000201,100000301`]],
  [
    'a stranger',
    { port: 'advice', id: '100000204', nickname: '许南乔' },
    2,
    [above, `${chatPage} 100000204,100000301`],
  ],
  ['a group', { port: 'group', id: 'g1' }, 2, [above, `${chatPage} g1,100000201,100000301`]],
  ['a comment', { port: 'comment', id: 'w1', nid_type: '1' }, undefined, [above, workPage]],
  ['something else', { port: 'sale', id: '1' }, undefined, [above]],
])('leads from the notification of %s to its place', async (_, payload, tab, pages) => {
  const tabs: unknown[] = []
  const listening = eventBus.on(ShowTabEvent).subscribe(({ index }) => tabs.push(index))
  await handlePushPayload(payload)
  await vi.waitFor(() => expect(tabs).toEqual(tab === undefined ? [] : [tab]))
  listening.unsubscribe()
  expect(open()).toEqual(pages)
})

it('opens the chat of a group from another tab', async () => {
  navigator.pop()
  navigator.mainTab = 0
  const listening = eventBus.on(ShowTabEvent).subscribe(({ index }) => {
    navigator.mainTab = index
  })
  await handlePushPayload({ port: 'group', id: 'g1' })
  listening.unsubscribe()
  expect(open()).toEqual([`${chatPage} g1,100000201,100000301`])
})

const { customerSelectPicPage, gatherPicchatPageturesPage } = RouteTable
const { customerPlanDetailPage: orderPage, evaluationPage } = RouteTable

it.each<[told: string, now: string | undefined, page: string | undefined, text: string]>([
  ['5', '5', orderPage, ''],
  ['6', '6', orderPage, ''],
  ['8', '8', customerSelectPicPage, ''],
  ['8', '10', orderPage, '当前订单已不是选片状态'],
  ['11', '11', gatherPicchatPageturesPage, ''],
  ['11', '12', orderPage, ''],
  ['13', '13', evaluationPage, ''],
  ['13', '16', orderPage, '当前订单状态不能由此进入评价'],
  ['3', undefined, undefined, '进入订单失败'],
])('leads from the notification of an order in %s, now in %s, to its page', async (told, now, page, text) => {
  const order = new ApiResponse(now ? '90' : '0', { data: { order_id: 'o1', status: now } })
  vi.mocked(ApiClient.get).mockResolvedValue(order)
  vi.mocked(showToast).mockClear()
  await handlePushPayload({ port: 'one', id: 'o1', status: told })
  expect(open()).toEqual(page ? [above, page] : [above])
  expect(vi.mocked(showToast).mock.calls.flat()).toEqual(text ? [text] : [])
  // A second notification does not open the page again.
  await handlePushPayload({ port: 'one', id: 'o1', status: told })
  if (page === orderPage) expect(open()).toEqual([above, page])
})

it('opens nothing if no user is signed in', async () => {
  AppGlobals.currentUser = undefined
  await handlePushPayload({ port: 'advice', id: '100000201' })
  expect(open()).toEqual([above])
})
