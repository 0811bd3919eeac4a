/*
 * Plays requests, acceptances and deletions between the signed-in user and two other phones, and
 * reads the outcome from the tables. The steps build on each other: one user asks, the other is
 * asked, both become friends, and each friendship then ends from a different side.
 */
import { expect, it, vi } from 'vitest'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { type ConversationEntry, friendRequestList } from '@/im/database/chatQueries'
import { fetchLists } from '@/im/fetchLists'
import { acceptFriendRequest, deleteFriend, sendFriendRequest } from '@/im/friendCommands'
import { friend, me, startTestChat, third } from '@/im/startTestChat'
import { ChatConversation } from '@/models/ChatConversation'

const friends = async () => (await ChatContactDao.listFriends()).map(({ username }) => username)

it('counts a user as a friend from the acceptance to the end of the friendship, whatever messages come', async () => {
  const { signIn, phoneOf } = await startTestChat()
  await signIn()
  const [asking, asked] = await Promise.all([phoneOf(friend), phoneOf(third)])
  await asking.ask({ cmd: 'askf', to: me, msgtype: '1', data: '我是宋晚' })
  // An ordinary message must neither make its sender a friend nor appear among the requests.
  await asking.ask({ cmd: 'one', to: me, msgtype: '1', data: '在吗' })
  await sendFriendRequest(ChatConversation.of({ username: third }), '我是方圆')
  // The frames arrive in their own time, so this polls until the request alone is listed, then
  // passes it on to be accepted.
  const [request] = await vi.waitFor(async () => {
    const requests = await friendRequestList()
    expect(requests.map(({ message }) => message.data)).toEqual(['我是宋晚'])
    return requests
  })
  // A request makes no friend, whether it was received or sent.
  expect(await friends()).toEqual([])

  await acceptFriendRequest(request as ConversationEntry)
  expect(await friends()).toEqual([friend])
  expect(await friendRequestList()).toEqual([])
  await asked.ask({ cmd: 'acceptf', to: me })
  await vi.waitFor(async () => expect(await friends()).toHaveLength(2))

  await deleteFriend(third)
  expect(await friends()).toEqual([friend])
  await asking.ask({ cmd: 'deletef', to: me })
  // The end of the friendship came from the other side, so the lists are fetched before the table
  // is checked.
  await fetchLists()
  expect(await friends()).toEqual([])
})
