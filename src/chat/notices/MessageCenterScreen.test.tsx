/*
 * Drives the message centre in a browser and compares the unread counts in its tabs, in the rows
 * of the chats and on the main tab. Frames pass through `dealWithReceiveMessage`, and the changes
 * it returns are published for the screens to follow. Only `ApiClient.get` and, in one test,
 * `document.hidden` are stubbed. Each test starts with a new user and the same few messages, and
 * waits until their counts have settled, so the numbers expected later build on 会话2 互动1 通知2.
 */
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { applyUserSession, endUserSession, sessionServices } from '@/auth/userSession'
import { NewFriendsPage } from '@/chat/contacts/NewFriendsPage'
import { ChatPage } from '@/chat/conversation/ChatPage'
import { navigator, PageRouteType, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { ChatFrame } from '@/im/ChatFrame'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { dealWithReceiveMessage } from '@/im/dealWithReceiveMessage'
import { nextMessageId } from '@/im/messageId'
import type { ChatPageArguments } from '@/im/openChat'
import { unreadCounts } from '@/im/unreadCounts'
import { badges, MainTab, setBadge } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { appLifecycle } from '@/platform/appWindow'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { MessageCenterScreen } from './MessageCenterScreen'

/**
 * A route without an entry, such as `contactUsPage`, gets an undefined page, which is enough to
 * cover the one below it.
 */
const pages: Record<string, ((args: RouteArgs['arguments']) => ReactNode) | undefined> = {
  [RouteTable.mainTabPage]: () => <MessageCenterScreen active />,
  [RouteTable.chatPage]: (args) => <ChatPage {...(args as unknown as ChatPageArguments)} />,
  [RouteTable.untreatedFriendPage]: (args) => <NewFriendsPage {...args} />,
}

const deer = { username: '100000201', nickname: '林见鹿' }
let me = ''
/**
 * Makes each user name new, so that messages of one test are addressed to another user than those
 * of the next.
 */
let accounts = 0

/** Takes in what the server sends, as the app does. */
async function receive(...frames: ChatFrame[]) {
  // The defaults stand before the spread, so a frame can bring its own `msgid` or `send_tm`.
  const sent = frames.map((frame) => ({ msgid: nextMessageId(), send_tm: String(Date.now() / 1000), ...frame }))
  const { changes } = await dealWithReceiveMessage(sent, false)
  for (const change of changes) ChatSocketManager.changes.next(change)
}

const write = (data: string) =>
  receive({ ctrl: 'one', msgtype: '1', from: deer.username, to: me, data, sender_info: deer })

/**
 * The session has to be in place before the counts start, and the navigator comes last, so the
 * first page already finds a signed-in user.
 */
async function signIn() {
  me = `customer ${accounts++}`
  await applyUserSession(UserProfile.of({ username: me, nickname: '小鱼', is_show_camerist: '0' }))
  unreadCounts.start()
  ChatSocketChannel.state.next('up')
  navigator.start(
    ({ name, arguments: args }) => ({ page: pages[name]?.(args), transition: PageRouteType.fade, duration: 0 }),
    RouteTable.mainTabPage,
  )
}

beforeEach(async () => {
  sessionServices.closeChat = unreadCounts.end
  await signIn()
  // The card is listed in the chat, in 交易提醒 and in 云选片.
  const card = { order_id: 'o1', title: '海边写真', status: '8' }
  // This text and the card below are the two unread messages of the chat. The card also counts
  // under 通知, which is why reading it lowers two tabs.
  await write('周六有空吗')
  await receive(
    { ctrl: 'one', msgtype: '9', from: me, to: deer.username, to_info: deer, data: card },
    { ctrl: 'system', data: { type: '0', content: '欢迎' } },
    { ctrl: 'like', data: { from_username: '100000304', from_nickname: '唐果', nid: 'w1', nid_type: '1' } },
  )
  // Lets the order of the card open; the test of a failing order replaces this answer.
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: { order_id: 'o1', status: '8' } }))
  await render(<PageStack />)
  // The main tab adds up the three tabs: 2 + 1 + 2 = 5. The single chat row shows 2. Waiting here
  // keeps late counts of the setup out of the tests.
  await expectNews('会话2 互动1 通知2', '2', 5)
})

afterEach(() => vi.restoreAllMocks())

/**
 * A string matches part of the name, so '通知' finds its tab with or without a count.
 */
const tab = (name: string) => page.getByRole('tab', { name })
const readAll = () => page.getByRole('button', { name: '全部已读' }).click()
const texts = (elements: Element[]) => elements.map((element) => element.textContent).join(' ')

const row = (text: RegExp) => page.getByRole('button', { name: text })

/** Read from the document, because another page may cover this one. */
const tabTexts = () => texts([...document.querySelectorAll('header [role=tab]')])

/** The badges of the tabs, the counts in the rows of the chats, and the badge of the main tab. */
const expectNews = (tabs: string, rows: string, news: number) =>
  expect
    .poll(() => [
      tabTexts(),
      texts(page.getByRole('main').getByRole('status').elements()),
      badges.value[MainTab.messages] ?? 0,
    ])
    .toEqual([tabs, rows, news])

// Reading the chat or all chats clears both messages, and 通知 loses the card: 0 + 1 + 1 = 2.
// Reading the card alone from 交易提醒 leaves the text unread: 1 + 1 + 1 = 3. Reading all notices
// clears 通知 and the card in its chat: 1 + 1 + 0 = 2.
it.each<[way: string, read: () => Promise<void>, tabs: string, rows: string, news: number]>([
  ['its chat', () => row(/林见鹿/).click(), '会话 互动1 通知1', '', 2],
  [
    '交易提醒',
    async () => {
      await tab('通知').click()
      await tab('交易提醒').click()
      await row(/订单编号/).click()
    },
    '会话1 互动1 通知1',
    '1',
    3,
  ],
  ['all chats', readAll, '会话 互动1 通知1', '', 2],
  [
    'all notices',
    async () => {
      // 全部已读 acts on the chosen tab only, so the tab has to be changed first.
      await tab('通知').click()
      await readAll()
    },
    '会话1 互动1 通知',
    '1',
    2,
  ],
])('shows the same unread counts everywhere when an order card is read in %s', async (_, read, tabs, rows, news) => {
  await read()
  await expect.poll(tabTexts).toBe(tabs)
  // The predicate never holds, so every page above the main one is left.
  navigator.popUntil(() => false)
  // The counts of the rows can be compared only while the list of chats is on screen.
  await tab('会话').click()
  await expectNews(tabs, rows, news)
})

it('raises the count of the visible tab only when it is chosen again, and no dot for it', async () => {
  // Clears the 5 of the setup, so that any later rise comes from this test.
  setBadge(MainTab.messages, 0)
  await tab('互动').click()
  await receive({ ctrl: 'like', data: { from_username: '100000304', nid: 'w2', nid_type: '1' } })
  // Shows that the second like has arrived; without this wait the badge could be 0 merely because
  // nothing has come yet.
  await expect.element(tab('获赞')).toHaveTextContent('2')
  expect(badges.value[MainTab.messages]).toBe(0)
  await write('在吗')
  // The new chat message raises 会话 from 2 to 3, while 互动 stays held at 1 though two likes are
  // unread.
  await expect.poll(tabTexts).toBe('会话3 互动1 通知2')
  expect(badges.value[MainTab.messages]).toBeGreaterThan(0)
  // Leaving 互动 ends the hold, and its title catches up with 2.
  await tab('会话').click()
  await expect.poll(tabTexts).toBe('会话3 互动2 通知2')
})

it('shows the first count of the visible tab, however late it comes', async () => {
  await tab('互动').click()
  // Ending the counts makes them undefined. `TabTitle` holds a count only against an earlier one,
  // so the first number after the restart must get through.
  unreadCounts.end()
  await expect.poll(tabTexts).toBe('会话 互动 通知')
  unreadCounts.start()
  await expect.poll(tabTexts).toBe('会话2 互动1 通知2')
})

it('counts nothing as read under another page or in a hidden app', async () => {
  const expectChats = (title: string) => expect.poll(tabTexts).toBe(`${title} 互动1 通知1`)
  await row(/林见鹿/).click()
  await expectChats('会话')
  // The chat stays open beneath this page, yet a message that comes now must wait as unread until
  // the page is popped.
  navigator.push(RouteTable.contactUsPage)
  await write('在吗')
  await expectChats('会话1')
  navigator.pop()
  await expectChats('会话')
  // State and event are changed together, for code that asks `document.hidden` as well as for code
  // that follows `appLifecycle`. On the way back the state is restored first, so that it is right
  // when 'resumed' arrives.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  appLifecycle.next('paused')
  await write('在吗')
  await expectChats('会话1')
  hidden.mockRestore()
  appLifecycle.next('resumed')
  await expectChats('会话')
})

const ask = (friend: typeof deer, data: string) =>
  receive({ ctrl: 'askf', msgtype: '1', from: friend.username, to: me, data, friend })

it('marks all requests of a user as read who has asked twice, but no message', async () => {
  // Two requests of one sender add 2 to the 2 messages of the setup, hence 会话4. Opening the page
  // of requests takes off just these two.
  for (const greeting of ['我是林见鹿', '我是小鹿']) await ask(deer, greeting)
  await expect.poll(tabTexts).toBe('会话4 互动1 通知2')
  navigator.push(RouteTable.untreatedFriendPage)
  await expect.poll(tabTexts).toBe('会话2 互动1 通知2')
})

it('opens the chat with the sender of a friend request, or the page of requests if there are no other messages', async () => {
  await ask(deer, '我是林见鹿')
  await ask({ username: '100000304', nickname: '唐果' }, '我是唐果')
  // This sender has also written messages, so the row leads to the chat; 唐果 below has sent only a
  // like and a request.
  await row(/我是林见鹿/).click()
  await expect.element(page.getByText('周六有空吗')).toBeVisible()
  await page.getByRole('button', { name: '请求加你为好友' }).click()
  expect(navigator.pages.at(-1)?.name).toBe(RouteTable.untreatedFriendPage)
  // Empties the stack, so that the last check for `chatPage` concerns the second tap alone.
  navigator.popUntil(() => false)
  await row(/我是唐果/).click()
  await expect.poll(() => navigator.pages.map(({ name }) => name)).toContain(RouteTable.untreatedFriendPage)
  // Other requests wait for their own tap.
  await expect.element(page.getByRole('button', { name: '接受' })).toBeVisible()
  expect(navigator.pages.map(({ name }) => name)).not.toContain(RouteTable.chatPage)
})

it('marks a notice as read though its order does not open', async () => {
  // With this answer the order fails to open.
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  await tab('通知').click()
  await row(/点击进入选片/).click()
  await expect.element(page.getByText('进入订单失败')).toBeVisible()
  await expect.element(tab('云选片')).toHaveTextContent('0云选片')
  // The card of the order waits in its chat.
  await expect.element(tab('通知')).toHaveTextContent('通知2')
})

it('shows the next account nothing of the one before', async () => {
  await row(/林见鹿/).click()
  // Leaves an unsent text behind. The same partner writes to the next user later, whose field must
  // still be empty.
  await page.getByRole('textbox').fill('我想改到周日')
  endUserSession()
  await signIn()
  await expectNews('会话 互动 通知', '', 0)
  await expect.element(page.getByText('你还没有会话记录哦~')).toBeVisible()
  await write('你好')
  await row(/林见鹿/).click()
  await expect.element(page.getByRole('textbox')).toHaveValue('')
})
