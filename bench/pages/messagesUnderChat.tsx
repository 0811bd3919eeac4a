/*
 * Measures how long the app takes to receive a run of chat messages, with or without screens open
 * above it. `arrivalTime` signs in a new reader, sends one message from each friend before the
 * clock starts, opens the screens if asked, and then times a second run. Messages enter through
 * `ChatSocketManager.receiveMessage` and are counted on its `changes` stream, so the time ends
 * when the last one has been announced. Signing in sets the user, the tables and the frame handler
 * for the whole app, and must therefore come before the database is opened.
 */
import { filter, firstValueFrom, skip } from 'rxjs'
import { MessageCenterScreen } from '@/chat/notices/MessageCenterScreen'
import { navigator } from '@/core/navigator'
import type { ChatFrame } from '@/im/ChatFrame'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { dealWithReceiveMessage } from '@/im/dealWithReceiveMessage'
import { nextMessageId } from '@/im/messageId'
import { openChat } from '@/im/openChat'
import { unreadCounts } from '@/im/unreadCounts'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'

const friends = 100

const friend = (place: number) => ({ username: `friend${place}`, nickname: `朋友${place}` })

function signIn() {
  const username = `reader ${crypto.randomUUID()}`
  AppGlobals.currentUser = UserProfile.of({ username })
  AppGlobals.switchTablesTo(username)
  ChatSocketManager.handleFrames = dealWithReceiveMessage
  unreadCounts.start()
  return username
}

/** Frames come from the socket's worker, each as a task of its own. */
const nextTask = () =>
  new Promise((resolve) => {
    // A message port queues a real task. A resolved promise would go on within the same task, and
    // nested timeouts would add their minimum delay to the time measured.
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = resolve
    port2.postMessage(undefined)
  })

async function takeIn(messages: number, to: string) {
  // The subscription starts here, before the first message is sent, so no change is missed. With
  // 100 messages, 99 changes are skipped and the 100th ends the wait. At least one message is
  // needed, or nothing would end it.
  const isLast = firstValueFrom(
    ChatSocketManager.changes.pipe(
      filter(({ kind }) => kind === 'message'),
      skip(messages - 1),
    ),
  )
  for (let place = 0; place < messages; place++) {
    // The senders take turns: message 99 comes from friend99, message 100 from friend0 again.
    const { username: from, nickname } = friend(place % friends)
    const frame: ChatFrame = { ctrl: 'one', msgtype: '1', from, sender: from, to, data: '周六还有档期吗？' }
    ChatSocketManager.receiveMessage({ ...frame, msgid: nextMessageId(), sender_info: { nickname } })
    await nextTask()
  }
  await isLast
}

/** How many milliseconds the arrival of messages takes, with a chat open over the list of all chats or with neither. */
export async function arrivalTime({ messages, hasScreens }: { messages: number; hasScreens: boolean }) {
  const me = signIn()
  await ChatDatabase.open()
  await takeIn(friends, me)
  if (hasScreens) {
    navigator.pushPage(<MessageCenterScreen active />)
    await openChat(ChatConversation.of(friend(0)))
    // Both are shown by now, and have read their data.
    await new Promise((resolve) => setTimeout(resolve, 1500))
  }
  const start = performance.now()
  await takeIn(messages, me)
  const time = performance.now() - start
  navigator.popUntil(() => false)
  unreadCounts.end()
  return time
}
