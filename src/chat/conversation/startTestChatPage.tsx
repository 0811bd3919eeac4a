/*
 * Opens a chat page in a browser test as an app would: it gives the user a set of tables, fills it
 * with messages, starts the navigator with a route for the chat page, and opens the chat with a
 * friend. A message's number determines its id and its text, so a test can name a row by number
 * and open the chat at it. Messages that come later go through `receive`.
 */
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { openChat } from '@/im/openChat'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { ChatPage } from './ChatPage'

const me = 'fish'
const friend = ChatConversation.of({ username: 'deer', nickname: '林见鹿' })

let accounts = 0

/** Ids as the phone would give them. Each fifth message is long, so that rows differ in height. */
const idOf = (number: number) => String(1_781_505_127_000_000 + number * 1_000_000)
/**
 * Number 7 gives the short text, while 0 and 5 leave no remainder and give the long one.
 */
export const textOf = (number: number) => `第${number}句${number % 5 ? '' : '，说得很长'.repeat(20)}`

export const messageOf = (number: number, fields: object = {}) =>
  ChatMessage.of({
    msgtype: '1',
    msgid: idOf(number),
    cmd: 'one',
    from: 'deer',
    to: me,
    sender: 'deer',
    data: textOf(number),
    send_tm: '2026-06-15 14:32:07',
    isRead: 0,
    sendStatu: 2,
    ...fields,
  })

/** Receives a message while the chat is open. */
export async function receive(message: ChatMessage) {
  // The message is stored before it is announced, so that whoever reads the table on hearing of
  // the change finds it there.
  await ChatMessageDao.insertMessage(message)
  ChatSocketManager.changes.next({ kind: 'message', message })
}

/** For tests: a phone with this many messages from a friend, and the chat open. */
export async function startTestChatPage(messages: number, found?: number) {
  AppGlobals.currentUser = UserProfile.of({ username: me, nickname: '小鱼' })
  // The counter keeps two starts within the same millisecond apart, so that no start sees the
  // messages of another.
  AppGlobals.switchTablesTo(`${me} ${Date.now()} ${accounts++}`)
  await ChatMessageDao.insertMessages(Array.from({ length: messages }, (_, number) => messageOf(number)))
  const look = { transition: PageRouteType.fade, duration: 0 }
  navigator.start(({ name, arguments: args }) => {
    const { members, msgid } = args as { members: ChatConversation[]; msgid?: string }
    return { ...look, page: name === RouteTable.chatPage && <ChatPage members={members} msgid={msgid} /> }
  }, RouteTable.mainTabPage)
  await render(<PageStack />)
  // Compared with `undefined` because 0 is a valid number: it stands for the first message.
  await openChat(friend, found === undefined ? undefined : idOf(found))
  return page.getByRole('log')
}
