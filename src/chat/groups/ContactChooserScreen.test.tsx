/*
 * Drives the chooser by its check boxes and its button, with a contact table filled anew for each
 * test and the sending of commands mocked. The table holds the user, two friends, a group, and
 * someone who belongs to that group without being a friend. The tests cover creating a group,
 * fetching friends again, adding people and removing them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Relation } from '@/agreed/Relation'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatSocketManager, CommandError } from '@/im/ChatSocketManager'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { ContactChooserScreen } from './ContactChooserScreen'

const { friends, member, self } = Relation
const person = (username: string, nickname: string, relation: number = friends) =>
  ChatConversation.of({ username, nickname, relation })
/**
 * The order of `members` matters: the page takes the first one, here the signed-in user, for the
 * owner.
 */
const group = ChatConversation.of({ username: 'g1', user_type: '2', members: '201,209,301', relation: Relation.group })
const send = vi.spyOn(ChatSocketManager, 'sendBusinessMessage')

const box = (name: string) => page.getByRole('checkbox', { name })
const confirm = page.getByRole('button', { name: '确定' })

/** Opens the page. Returns a mock that is called with the result when it closes. */
async function open(args: { addFlag?: boolean; groupUser?: ChatConversation } = {}) {
  const closed = vi.fn()
  // Not awaited, since the promise resolves only when the page is popped. The push gives `pop` an
  // entry to close, while the page itself is drawn by `render`.
  navigator.push(RouteTable.chatGroupChatSelectionPage, args).then(closed)
  await render(<ContactChooserScreen {...args} />)
  return closed
}

beforeEach(async () => {
  startTestPage()
  ChatSocketChannel.state.next('up')
  // The tests compare whole lists of calls, so those of the previous test must be gone.
  send.mockReset()
  AppGlobals.currentUser = UserProfile.of({ username: '201' })
  AppGlobals.switchTablesTo('201')
  const own = person('201', '林见鹿', self)
  await ChatContactDao.upsertAll([
    ...[own, person('209', '白露'), person('210', '何川'), person('301', '小鱼', member)],
    group,
  ])
})

it('creates a group, also after the first try was refused', async () => {
  const closed = await open()
  await expect.element(confirm).toBeDisabled()
  await box('何川').click()
  await box('白露').click()
  await page.getByPlaceholder('搜索').fill('小鱼')
  // 小鱼 is not a friend and shows up only in a search. The two people chosen before stay chosen
  // although the list has changed.
  await box('小鱼').click()

  send.mockRejectedValueOnce(new CommandError('refused', '群聊最多500人'))
  await confirm.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('群聊最多500人')
  expect(closed).not.toHaveBeenCalled()

  send.mockResolvedValue({ gid: 'g2' })
  await confirm.click()
  await vi.waitFor(() => expect(closed).toHaveBeenCalledExactlyOnceWith('g2'))
  // Other commands may pass through the mock too, so only `addg` is compared. Both tries carry the
  // user first and then the others in the order of the taps: 210, 209, 301.
  const asked = send.mock.calls.flatMap(([{ cmd, members }]) => (cmd === 'addg' ? [members] : []))
  expect(asked).toEqual(Array(2).fill(['201', '210', '209', '301']))
})

it('fetches the friends again after there was no answer', async () => {
  // Nothing was stored for this account, so the friends have to be fetched.
  AppGlobals.switchTablesTo('202')
  send.mockRejectedValueOnce(new CommandError('unanswered'))
  await open()
  send.mockResolvedValue({ friends: [{ username: '210', nickname: '何川' }] })
  await page.getByText('拉取好友失败').click()
  await expect.element(box('何川')).toBeEnabled()
  // One call failed and one followed the tap: the page does not try again by itself.
  expect(send.mock.calls).toEqual([[{ cmd: 'listf' }], [{ cmd: 'listf' }]])
})

it('does not offer to add users who are members already', async () => {
  await open({ addFlag: true, groupUser: group })
  await expect.element(box('白露')).toBeDisabled()
  await expect.element(box('何川')).toBeEnabled()
  // The fixed tick of 白露 does not count as a choice, so there is nothing to confirm.
  await expect.element(confirm).toBeDisabled()
})

it('offers only members for removal, and not the owner', async () => {
  await open({ addFlag: false, groupUser: group })
  await expect.element(box('小鱼')).toBeEnabled()
  await expect.element(box('白露')).toBeEnabled()
  // Of 201, 209 and 301 the first is left out as the owner, which leaves two.
  expect(page.getByRole('checkbox').elements()).toHaveLength(2)
  // 何川 is a friend but not in the group, and a removal searches the members only.
  await page.getByPlaceholder('搜索').fill('何川')
  await expect.element(page.getByText('暂无好友')).toBeVisible()
})
