/*
 * Drives the app's own chat pages in the browser and reads the results from the DOM, frame by
 * frame. A measurement signs in an account with fresh tables, stores its data there, shows the
 * pages, opens a chat over the list and closes everything again. The React root, the navigator and
 * the app's globals are shared, so the exported functions must run one after another.
 */
import { createRoot, type Root } from 'react-dom/client'
import { ChatPage } from '@/chat/conversation/ChatPage'
import { ConversationsTab } from '@/chat/notices/ConversationsTab'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatDatabase, tableOf } from '@/im/database/ChatDatabase'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { nextMessageId } from '@/im/messageId'
import { openChat } from '@/im/openChat'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { PageStack } from '@/ui/visual/AppPageRoute'

const me = 'fish'
const friend = ChatConversation.of({ username: 'friend0', nickname: '林见鹿' })
const frame = () => new Promise(requestAnimationFrame)

/**
 * Part of the table names, so that two accounts signed in within the same millisecond still get
 * tables of their own.
 */
let accounts = 0
let root: Root | undefined

/** Signs in a new account, which has no data on this phone. */
async function signIn() {
  AppGlobals.currentUser = UserProfile.of({ username: me })
  AppGlobals.switchTablesTo(`${me} ${Date.now()} ${accounts++}`)
  await ChatDatabase.open()
}

/** Stores this many messages of a friend. Each fifth is long, so that the rows differ in height. */
async function fill(messages: number) {
  const database = await ChatDatabase.open()
  // Ids lie 1,000,000 apart and end below the next free one: for 100 messages they run from
  // 100,000,000 below it to 1,000,000 below it. Messages that come later therefore sort after
  // these.
  const first = Number(nextMessageId()) - messages * 1e6
  // One statement makes all rows, numbered from 0 to `messages - 1`, a minute apart. The text
  // starts with the row's number, by which `timeToOpen` finds the newest. Where the number divides
  // by 5, 60 zero bytes become 120 zeros in hex, and each pair of them turns into two characters:
  // 120 characters more.
  await database.execute(
    `with recursive numbers(n) as (select 0 union all select n + 1 from numbers where n < ${messages - 1})
      insert into ${tableOf.messages} (msgid, msgtype, data, send_tm, cmd, sender, "from", "to", isRead, sendStatu)
      select cast(${first} + n * 1000000 as text), '1', n || iif(n % 5, '', replace(hex(zeroblob(60)), '00', '很长')),
        datetime(1781505127 + n * 60, 'unixepoch'), 'one', 'friend0', 'friend0', '${me}', 1, 2 from numbers`,
  )
}

/** The list of chats, and what opens over it. */
function showPages() {
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0'
  document.body.append(place)
  // Pages change without a transition, so that no animation adds to the measured times.
  navigator.start(({ name, arguments: args }) => {
    const members = args.members as ChatConversation[]
    const page = name === RouteTable.chatPage ? <ChatPage members={members} /> : <ConversationsTab isShown />
    return { page, transition: PageRouteType.fade, duration: 0 }
  }, RouteTable.mainTabPage)
  root = createRoot(place)
  root.render(<PageStack />)
  return place
}

/**
 * Unmounting empties the container, and only then does the selector find it: it matches the last
 * div of the body if that has no content.
 */
function closePages() {
  root?.unmount()
  document.querySelector('body > div:last-of-type:empty')?.remove()
}

const log = () => document.querySelector<HTMLElement>('[role=log]')
const rows = () => [...(log()?.querySelectorAll('article') ?? [])]
/**
 * A row can be in the DOM while it is still hidden. The computed style also covers a parent that
 * hides it.
 */
const isSeen = (row: Element | undefined) => row !== undefined && getComputedStyle(row).visibility === 'visible'

/** From the tap until the newest message is there. */
async function timeToOpen(newest: number): Promise<number> {
  showPages()
  // Gives the list of chats a frame before the clock starts.
  await frame()
  const start = performance.now()
  openChat(friend)
  // Polls with timeouts and not with frames, which would round the time up to the next frame.
  while (!rows().some((row) => row.textContent?.includes(String(newest)) && isSeen(row))) {
    await new Promise((resolve) => setTimeout(resolve))
  }
  const time = performance.now() - start
  closePages()
  return time
}

/** How long chats of these lengths take to open: the least of some rounds, in turn, for the machine is not always as busy. */
export async function openingTimes(lengths: number[]): Promise<number[]> {
  // Keeps the names of each account's tables, so that the rounds can return to a chat that was
  // filled earlier.
  const chats: { length: number; messages: string; people: string; times: number[] }[] = []
  for (const length of lengths) {
    await signIn()
    await fill(length)
    chats.push({ length, messages: AppGlobals.chatMessageTable, people: AppGlobals.chatUserTable, times: [] })
  }
  // Each round opens every length once. A slow spell of the machine then hits all of them and not
  // just one.
  for (let round = 0; round < 12; round++) {
    for (const { length, messages, people, times } of chats) {
      Object.assign(AppGlobals, { chatMessageTable: messages, chatUserTable: people })
      await ChatDatabase.open()
      // Messages are numbered from 0, so the newest of 100 is 99.
      times.push(await timeToOpen(length - 1))
    }
  }
  return chats.map(({ times }) => Math.min(...times))
}

/**
 * Only the fields that are read here, of the entries that the browser reports for `layout-shift`.
 */
interface LayoutShift extends PerformanceEntry {
  sources: { previousRect: DOMRect; currentRect: DOMRect }[]
}

/** Reads a long chat backwards, a third of a screen at a time. `jumps`: rows that did not move with the scrolling. */
export async function readBackwards(messages: number): Promise<{ rows: number; jumps: number; read: number }> {
  await signIn()
  await fill(messages)
  showPages()
  await openChat(friend)
  while (!isSeen(rows()[0])) await frame()
  // Lets the chat settle, so that its opening does not count as jumps.
  for (let calm = 0; calm < 30; calm++) await frame()

  // `way` is how far the current step scrolls. The observer compares with it, so it is set before
  // each scroll.
  let [jumps, way] = [0, 0]
  const observer = new PerformanceObserver((list) => {
    // Scrolling back by `way` moves rows down by as much. With a way of 300, a bottom that moves
    // by 301 is fine, and one that moves by 340 is a jump. Bottoms are compared, so a change of
    // the top alone does not count.
    const moves = (list.getEntries() as LayoutShift[]).flatMap(({ sources }) =>
      sources.map(({ previousRect, currentRect }) => currentRect.bottom - previousRect.bottom),
    )
    jumps += moves.filter((move) => Math.abs(move - way) > 2).length
  })
  observer.observe({ type: 'layout-shift' })
  const seen = new Set<string | null>()
  let most = 0
  // Ends after 30 steps in a row at the very top. If older messages arrive there and make room to
  // scroll, the count starts again from 0.
  for (let atStart = 0; atStart < 30; atStart = way === 0 ? atStart + 1 : 0) {
    way = Math.min(300, log()?.scrollTop ?? 0)
    log()?.scrollBy(0, -way)
    // Rows that come into sight are measured in the second frame.
    for (let drawn = 0; drawn < 3; drawn++) await frame()
    // The texts differ by their numbers, so a row that is drawn again later counts once.
    for (const row of rows()) seen.add(row.textContent)
    most = Math.max(most, rows().length)
  }
  observer.disconnect()
  closePages()
  return { rows: most, jumps, read: seen.size }
}

/** The most avatars that a large group's strip of members draws at once while it scrolls from end to end. */
export async function facesOf(members: number): Promise<number> {
  await signIn()
  const people = Array.from({ length: members }, (_, place) =>
    ChatConversation.of({ username: `member${place}`, nickname: `第${place}位` }),
  )
  const names = people.map(({ username }) => username).join(',')
  const group = ChatConversation.of({ username: 'g1', user_type: '2', nickname: '大群', members: names })
  // The group names its members only by username, so the people themselves are stored too, before
  // the chat opens.
  await ChatContactDao.upsertAll([group, ...people])
  showPages()
  await openChat(group)
  const strip = () => document.querySelector<HTMLElement>('[data-route="/chatPage"] main > div')
  const faces = () => strip()?.querySelectorAll('button').length ?? 0
  while (faces() === 0) await frame()
  let most = 0
  for (let step = 0; step < 20; step++) {
    // The steps go from 0 to 19 twentieths of the strip's width. The browser stops at the end by
    // itself.
    strip()?.scrollTo((strip()?.scrollWidth ?? 0) * (step / 20), 0)
    await frame()
    most = Math.max(most, faces())
  }
  closePages()
  return most
}

/** Counts messages that are redrawn without need: when the user types a character, and when another message changes its status. */
export async function redrawnMessages(): Promise<number> {
  await signIn()
  await fill(100)
  const drawn = new Set<string | undefined>()
  const watch = (message: ChatMessage) => {
    const { data } = message
    // A message is taken as drawn when its `data` is read. The getter notes the id and hands out
    // the text as before.
    return Object.defineProperty(message, 'data', {
      get() {
        drawn.add(message.msgid)
        return data
      },
    })
  }
  const { chatPage } = ChatMessageDao
  // Wraps the query, so that the messages the page loads from here on are watched ones.
  ChatMessageDao.chatPage = async (...question) => (await chatPage(...question)).map(watch)
  showPages()
  await openChat(friend)
  while (!isSeen(rows()[0])) await frame()
  for (let calm = 0; calm < 30; calm++) await frame()
  // Asks the original function, so this message is not a watched one.
  const [last] = await chatPage('friend0')

  // Without a single read while opening, the result would be 0 for the wrong reason.
  if (drawn.size === 0) throw new Error('The drawing of messages was not noticed')
  drawn.clear()
  const field = document.querySelector<HTMLTextAreaElement>('[data-route="/chatPage"] textarea')
  field?.focus()
  // Edits the field as typing does, with the input event that React listens to. Setting the value
  // would skip that.
  document.execCommand('insertText', false, '好')
  const msgid = last?.msgid ?? ''
  ChatSocketManager.changes.next({ kind: 'status', msgid, status: SendStatus.onItsWay })
  for (let calm = 0; calm < 30; calm++) await frame()
  if (field?.value !== '好') throw new Error('Nothing was typed')
  ChatMessageDao.chatPage = chatPage
  closePages()
  // The message whose status changed has a reason to be drawn again, so it does not count.
  drawn.delete(msgid)
  return drawn.size
}
