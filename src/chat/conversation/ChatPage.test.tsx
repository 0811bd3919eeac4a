/*
 * Runs the chat page in a real browser and judges it by what stands on the screen: the text and
 * position of the visible rows, and the unread count. A test starts the page with a number of
 * messages, waits with `settled` until the rows rest, does something, and looks again. Messages
 * are numbered from 0, so a chat of 300 ends with 299 and the next to come is 300.
 */
import { afterEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { openChat } from '@/im/openChat'
import { readUnread } from '@/im/unreadCounts'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { messageOf, receive, startTestChatPage, textOf } from './startTestChatPage'

// The condition never holds, so no page stops the popping, and the next test does not start on top
// of this one's chat.
afterEach(() => {
  navigator.popUntil(() => false)
})

type Log = Awaited<ReturnType<typeof startTestChatPage>>

/** The rows on the screen: what they say, and how far below the upper edge they stand. */
function rowsOf(log: Log) {
  const frame = log.element().getBoundingClientRect()
  // The list also draws rows outside the screen, so those are filtered out. One pixel of tolerance
  // keeps fractions of a pixel from counting as a visible row or as a cut one.
  return [...log.element().querySelectorAll('article')]
    .map((row) => ({ text: row.querySelector('p')?.textContent, box: row.getBoundingClientRect() }))
    .filter(({ box }) => box.top < frame.bottom - 1 && box.bottom > frame.top + 1)
    .sort((one, other) => one.box.top - other.box.top)
    .map(({ text, box }) => ({
      text,
      top: Math.round(box.top - frame.top),
      isWhole: box.bottom < frame.bottom + 1,
    }))
}

/** Waits until nothing moves any more. */
async function settled(log: Log) {
  let before = ''
  // Needs two equal looks in a row, 300 ms apart, so the first look never suffices. An empty list
  // does not count, or the wait could end before the first row is drawn.
  await expect
    .poll(
      () => {
        const [last, now] = [before, JSON.stringify(rowsOf(log))]
        before = now
        return now !== '[]' && now === last
      },
      { interval: 300 },
    )
    .toBe(true)
  return rowsOf(log)
}

const scrollTo = (log: Log, top: number) => log.element().scrollTo(0, top)

// A case names just what it can promise. Three messages begin at the upper edge and also end in
// sight, while number 150 of 300 merely has to be somewhere on the screen.
it.each([
  { messages: 3, first: 0, last: 2 },
  { messages: 300, last: 299 },
  { messages: 300, found: 150, shown: 150 },
  { messages: 300, found: 0, first: 0 },
  { messages: 300, found: 299, last: 299 },
])('opens at the found message, or else at the end: %o', async ({ messages, found, first, last, shown }) => {
  const log = await startTestChatPage(messages, found)
  const rows = await settled(log)
  if (first !== undefined) expect(rows[0]).toMatchObject({ text: textOf(first), top: 0 })
  if (last !== undefined) expect(rows.at(-1)).toMatchObject({ text: textOf(last), isWhole: true })
  if (shown !== undefined) expect(rows.map(({ text }) => text)).toContain(textOf(shown))
})

it('loads messages above and below a found one, without a gap', async () => {
  const log = await startTestChatPage(120, 60)
  await settled(log)
  // On a busy machine the found message is still held in sight, until the user touches the list.
  log.element().dispatchEvent(new WheelEvent('wheel'))
  const seen = new Set<string | undefined>()
  // Goes up to number 0 first, then down through the whole chat to 119. As 0 is falsy, `end` also
  // gives the direction of the steps.
  for (const end of [0, 119]) {
    await expect
      .poll(
        () => {
          // The rows are read before the list moves on, so that no position is passed without a
          // look at it.
          const rows = rowsOf(log)
          for (const { text } of rows) seen.add(text)
          log.element().scrollBy(0, end ? 300 : -300)
          return rows.some(({ text }) => text === textOf(end))
        },
        // On a busy machine, the way through all messages takes long.
        { interval: 50, timeout: 60_000 },
      )
      .toBe(true)
  }
  // The texts form a set, so rows seen on both ways count once, and 120 means that not one number
  // was left out.
  expect(seen.size).toBe(120)
  // Now all has been seen.
  await expect.poll(async () => (await readUnread()).tabs[0]).toBe(0)
})

/**
 * Sets the `--keyboard` property on the element around `main`, in place of a real keyboard on the
 * screen.
 */
const keyboard = () => document.querySelector<HTMLElement>('[data-route="/chatPage"] main')?.parentElement?.style
const raise = () => keyboard()?.setProperty('--keyboard', '300px')

it.each([
  ['a message comes', () => receive(messageOf(300))],
  ['a late one appears above', () => receive(messageOf(270.5))],
  ['the keyboard rises', async () => raise()],
])('keeps the visible rows in place when %s', async (_, happen) => {
  const log = await startTestChatPage(300)
  await settled(log)
  // Leaves the end first, because a list that stands at the end follows new messages instead of
  // holding its rows.
  scrollTo(log, log.element().scrollTop - 900)
  const [row] = await settled(log)
  await happen()
  // The topmost visible row must be the same one, at the same distance from the edge in whole
  // pixels.
  expect((await settled(log))[0]).toMatchObject({ text: row?.text, top: row?.top })
  // An open chat counts as read, wherever it is scrolled to.
  expect((await readUnread()).tabs[0]).toBe(0)
})

it('scrolls to the end when the field loses the focus', async () => {
  const log = await startTestChatPage(300)
  await settled(log)
  const field = page.getByPlaceholder('请输入消息')
  await field.click()
  scrollTo(log, log.element().scrollTop - 900)
  await settled(log)
  ;(field.element() as HTMLElement).blur()
  // Polls, because the page returns to the end a moment after the field was left, not at once.
  await expect.poll(() => rowsOf(log).at(-1)).toMatchObject({ text: textOf(299), isWhole: true })
})

it('stays at the end when messages come, and returns there when the user writes', async () => {
  const log = await startTestChatPage(300)
  await settled(log)
  await receive(messageOf(300))
  expect((await settled(log)).at(-1)).toMatchObject({ text: textOf(300), isWhole: true })
  // The keyboard takes height from the list, and the last row must still be whole above it.
  raise()
  expect((await settled(log)).at(-1)).toMatchObject({ text: textOf(300), isWhole: true })
  expect((await readUnread()).tabs[0]).toBe(0)

  scrollTo(log, log.element().scrollTop - 900)
  await settled(log)
  await page.getByPlaceholder('请输入消息').fill('我来了')
  // The name has to match exactly: the mark on an unsent message, 未发送，点按重发, contains the same
  // word.
  await page.getByRole('button', { name: '发送', exact: true }).click()
  await expect.poll(() => rowsOf(log).at(-1)?.text).toBe('我来了')
})

it('still follows new messages after a long text was refused', async () => {
  const log = await startTestChatPage(300)
  await settled(log)
  for (const next of [300, 301]) {
    // Four characters times 1300, and the three digits of the number, make 5203, which is over the
    // limit of 5000. The digits also make the text of the second round differ from the first.
    await page.getByPlaceholder('请输入消息').fill(`${'很长的话'.repeat(1300)}${next}`)
    await settled(log)
    await page.getByRole('button', { name: '发送', exact: true }).click()
    // The refusal must be over before the next message comes, since the returning text changes the
    // height of the field and moves the rows once more.
    await expect.element(page.getByText('消息不能超过5000字')).toBeVisible()
    await receive(messageOf(next))
    expect((await settled(log)).at(-1)).toMatchObject({ text: textOf(next), isWhole: true })
  }
})

// In both cases the end is in sight although a message was asked for. The bloc does not know this
// at first: after such a load it takes the newest for missing, and leaves out arriving messages
// until a newer page was asked for.
it.each([
  [3, 1],
  [300, 299],
])(
  'with %i messages, opens at found number %i with the end in sight, and follows new ones',
  async (messages, found) => {
    const log = await startTestChatPage(messages, found)
    await settled(log)
    await receive(messageOf(messages))
    expect((await settled(log)).at(-1)).toMatchObject({ text: textOf(messages), isWhole: true })
    await expect.poll(async () => (await readUnread()).tabs[0]).toBe(0)
  },
)

it('does not resend a message to a group that the user has left', async () => {
  await startTestChatPage(1)
  const group = (members: string) => ChatConversation.of({ username: 'g1', user_type: '2', members })
  await ChatContactDao.upsertAll([
    group('deer,fish'),
    ...['deer', 'fish'].map((username) => ChatConversation.of({ username })),
  ])
  await ChatMessageDao.insertMessage(
    messageOf(2, { cmd: 'group', from: 'fish', sender: 'fish', to: 'g1', sendStatu: 3 }),
  )
  // The chat opens while fish is still a member, and the stored group loses fish afterwards. So
  // the members given at opening are outdated when the resend is confirmed.
  await openChat(group('deer,fish'))
  await ChatContactDao.upsertOne(group('deer'))
  const mark = page.getByRole('button', { name: '未发送，点按重发' })
  await mark.click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(page.getByText('你已不在当前聊天成员中!')).toBeVisible()
  // The mark must outlast the refusal: the message still counts as unsent.
  await expect.element(mark).toBeVisible()
})

it('marks nothing as read while another page covers the chat', async () => {
  const log = await startTestChatPage(3)
  await settled(log)
  navigator.push(RouteTable.contactUsPage)
  // The message may come only after the chat has stopped being the current one, or it would count
  // as read on arrival.
  await expect.poll(() => AppGlobals.currentChatUser).toBeUndefined()
  await receive(messageOf(3))
  expect((await readUnread()).tabs[0]).toBe(1)
  navigator.pop()
  await expect.poll(async () => (await readUnread()).tabs[0]).toBe(0)
})
