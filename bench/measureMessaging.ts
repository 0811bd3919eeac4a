import type { ChatLine } from '@/im/ChatFrame'
import { ChatOutbox } from '@/im/ChatOutbox'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { sessionList } from '@/im/database/chatQueries'
import { nextMessageId } from '@/im/messageId'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import type { Statement } from '@/platform/SqlDatabase'
import type { Figure } from './Figure.ts'
import { readBatch } from './readBatch.ts'

const chats = 300
const busyChats = 10

const median = (values: number[]) => values.sort((one, other) => one - other)[values.length >> 1] as number

function signIn(username: string) {
  AppGlobals.currentUser = UserProfile.of({ username })
  AppGlobals.switchTablesTo(username)
}

const draft = (chat: number, msgtype = '1') =>
  ChatMessage.of({
    msgtype,
    msgid: nextMessageId(),
    cmd: 'one',
    from: AppGlobals.currentUser?.username,
    to: `friend${chat}`,
    data: '周六还有档期吗？',
    isRead: 1,
    sendStatu: 2,
  })

async function timeOf(rounds: number, read: (round: number) => Promise<unknown>): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < rounds; round++) {
    const start = performance.now()
    await read(round)
    times.push(performance.now() - start)
  }
  return median(times)
}

/** How long the first page of a busy chat and the list of all chats take, with so many messages in them. */
async function readingTimes(messages: number) {
  signIn(`owner of ${messages}`)
  // Busy chats fill their page in both cases: what is measured is the search, not the length of the answer.
  const chatOf = (message: number) => (message < busyChats * 20 ? message % busyChats : message % chats)
  await ChatMessageDao.insertMessages(Array.from({ length: messages }, (_, message) => draft(chatOf(message))))
  return {
    page: await timeOf(300, (round) => ChatMessageDao.chatPage(`friend${round % busyChats}`)),
    list: await timeOf(30, sessionList),
  }
}

/** Calls `tell` for each trip to the database. Returns the function that ends this. */
async function watchTrips(tell: (statements: readonly Statement[]) => void) {
  const database = await ChatDatabase.open()
  const { run } = database as unknown as { run(statements: readonly Statement[]): Promise<unknown> }
  const watched = (statements: readonly Statement[]) => {
    tell(statements)
    return run(statements)
  }
  Object.assign(database, { run: watched })
  return () => Object.assign(database, { run })
}

async function countTrips(work: () => Promise<unknown>): Promise<number> {
  let trips = 0
  const stop = await watchTrips(() => trips++)
  await work()
  stop()
  return trips
}

/** A stand-in for the chat socket. `done` resolves when it has sent this many messages. */
function openLine(messages: number, onSent = () => {}): { line: ChatLine; done: Promise<void> } {
  let finish = () => {}
  const done = new Promise<void>((resolve) => {
    finish = resolve
  })
  let left = messages
  const send = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1))
    onSent()
    if (--left === 0) finish()
    return true
  }
  return { line: { send, renew: () => {} }, done }
}

async function tripsForText(): Promise<number> {
  signIn('writer')
  await ChatDatabase.open()
  const { line, done } = openLine(1)
  ChatOutbox.lineOpened(line)
  // A new line first looks for messages that wait for it.
  await sessionList()
  const trips = await countTrips(async () => {
    await ChatOutbox.send({ message: draft(1) })
    await done
  })
  ChatOutbox.close()
  return trips
}

/** How many of twenty pictures that wait for a line are in memory at the same time. */
async function picturesInMemory(): Promise<number> {
  signIn('photographer')
  const pictures = 20
  const media = { data: new Uint8Array(200_000) }
  for (let picture = 0; picture < pictures; picture++) await ChatOutbox.send({ message: draft(1, '2'), media })
  let loaded = 0
  let most = 0
  const stop = await watchTrips((statements) => {
    if (statements.some(([sql]) => sql.startsWith('select data from'))) most = Math.max(most, ++loaded)
  })
  const { line, done } = openLine(pictures, () => loaded--)
  ChatOutbox.lineOpened(line)
  await done
  stop()
  ChatOutbox.close()
  return most
}

async function tripsForBatch(): Promise<number> {
  let trips = 0
  await readBatch(200, async (read) => {
    trips = await countTrips(read)
  })
  return trips
}

export async function measureMessaging(): Promise<Figure[]> {
  const few = await readingTimes(500)
  const many = await readingTimes(50_000)
  return [
    { name: 'First page of a chat: 50,000 messages against 500', value: many.page / few.page, limit: 3, unit: '×' },
    { name: 'List of 300 chats: 50,000 messages against 500', value: many.list / few.list, limit: 3, unit: '×' },
    {
      name: 'Trips to the database for the list of 300 chats',
      value: await countTrips(sessionList),
      limit: 1,
      unit: '',
    },
    { name: 'Trips to the database for 200 messages', value: await tripsForBatch(), limit: 10, unit: '' },
    { name: 'Trips to the database for sending a text', value: await tripsForText(), limit: 1, unit: '' },
    { name: 'Pictures in memory while twenty wait', value: await picturesInMemory(), limit: 1, unit: '' },
  ]
}
