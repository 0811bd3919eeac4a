/*
 * Drives the outbox against the message tables, with a line that only records the frames it is
 * given. Nothing answers by itself: a test plays the server by calling `receiveAnswer`, and the
 * network by calling `lineOpened` and `lineClosed`. What went out is read from `sent`, what became
 * of it from the stored rows. Sending goes on after `send` has resolved, so its results are
 * awaited with `vi.waitFor`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatMessage } from '@/models/ChatMessage'
import { UserProfile } from '@/models/UserProfile'
import { voiceCodec } from '@/platform/media/voiceCodec'
import type { ChatFrame, ChatLine } from './ChatFrame'
import { ChatOutbox } from './ChatOutbox'
import { ChatDatabase } from './database/ChatDatabase'
import { ChatMessageDao } from './database/ChatMessageDao'
import { nextMessageId } from './messageId'

const friend = '100000201'
/**
 * Counts on through all tests, so that each signs in as a user of its own, `user0`, `user1` and so
 * on, and starts with empty tables.
 */
let accounts = 0
/**
 * Shared by the lines of one test: frames of a second connection follow those of the first.
 */
let sent: ChatFrame[]

const makeLine = (): ChatLine => ({
  send: async (frame) => {
    sent.push(frame)
    return true
  },
  renew: vi.fn(),
})

function signIn(username: string) {
  AppGlobals.currentUser = UserProfile.of({ username })
  AppGlobals.switchTablesTo(username)
}

const draft = (data: string, values: Partial<ChatMessage> = {}) =>
  ChatMessage.of({
    msgtype: '1',
    msgid: nextMessageId(),
    cmd: 'one',
    from: AppGlobals.currentUser?.username,
    to: friend,
    data,
    ...values,
  })

const texts = () => sent.map(({ data }) => data)
/**
 * One text per row, newest first, such as `一 2`. The digit is the status: 0 waiting, 1 on its way,
 * 2 delivered, 3 refused.
 */
const states = async () => (await ChatMessageDao.chatPage(friend)).map(({ data, sendStatu }) => `${data} ${sendStatu}`)

beforeEach(() => {
  sent = []
  signIn(`user${accounts++}`)
})
afterEach(() => {
  // Before the real timers return, so that the outbox clears its timers with the same fake
  // `clearTimeout`.
  ChatOutbox.close()
  vi.useRealTimers()
})

it('keeps messages that are written offline, and sends them in order with their bytes', async () => {
  const bytes = Uint8Array.from({ length: 256 }, (_, index) => index)
  await ChatOutbox.send({ message: draft('一') })
  await ChatOutbox.send({ message: draft('07', { msgtype: '3', other1: '07' }), media: { data: bytes } })
  // From here only the table is left to send from, as after a restart. `lineOpened` queues its two
  // rows ahead of the third message.
  ChatOutbox.close()
  ChatOutbox.lineOpened(makeLine())
  await ChatOutbox.send({ message: draft('三') })
  await vi.waitFor(() => expect(texts()).toEqual(['一', bytes, '三']))
})

const voice = () => ({
  message: draft('02', { msgtype: '3', other1: '02' }),
  media: { data: new TextEncoder().encode('OggS, as this phone records') },
})

it('holds a recording back until it is encoded, and later texts for ten seconds at most', async () => {
  await ChatDatabase.open()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // Neither a result nor an error: the recording stays unsent with status 1, and the text passes
  // it.
  const encode = vi.spyOn(voiceCodec, 'toAac').mockResolvedValueOnce(undefined)
  ChatOutbox.lineOpened(makeLine())
  await ChatOutbox.send(voice())
  await ChatOutbox.send({ message: draft('一') })
  await vi.waitFor(() => expect(texts()).toEqual(['一']))
  expect(await states()).toEqual(['一 1', '02 1'])

  let finish = (_voice: Blob) => {}
  encode.mockReturnValueOnce(new Promise((resolve) => (finish = resolve)))
  ChatOutbox.lineClosed()
  ChatOutbox.lineOpened(makeLine())
  await vi.waitFor(() => expect(encode).toHaveBeenCalledTimes(2))
  // The text was never answered, so it is due again, but now it waits behind the recording that is
  // being encoded.
  expect(texts()).toEqual(['一'])
  vi.advanceTimersByTime(10_000)
  await vi.waitFor(() => expect(texts()).toEqual(['一', '一']))
  finish(new Blob(['AAC']))
  await vi.waitFor(() => expect(texts()).toEqual(['一', '一', new TextEncoder().encode('AAC')]))
})

it('refuses a recording that cannot be encoded', async () => {
  // Unlike the empty result above, a rejection refuses the message: its status becomes 3.
  vi.spyOn(voiceCodec, 'toAac').mockRejectedValueOnce(new Error('The recording cannot be encoded'))
  ChatOutbox.lineOpened(makeLine())
  await ChatOutbox.send(voice())
  await vi.waitFor(async () => expect(await states()).toEqual(['02 3']))
  expect(sent).toEqual([])
})

it('reconnects when no answer comes, and shows the message as waiting after four attempts', async () => {
  await ChatDatabase.open()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await ChatOutbox.send({ message: draft('在吗') })
  for (const round of [0, 1, 2, 3]) {
    const line = makeLine()
    ChatOutbox.lineOpened(line)
    await vi.waitFor(() => expect(texts()).toHaveLength(round + 1))
    // The frame is recorded before the wait for its answer begins, and advancing too early would
    // miss that timer. It is the only one, as `lineOpened` has cleared the wait for a connection.
    await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1))
    // 29 seconds are too few, 30 are enough. The second between them also absorbs the small steps
    // by which `vi.waitFor` moves fake timers at each check.
    vi.advanceTimersByTime(29_000)
    expect(line.renew).not.toHaveBeenCalled()
    expect(await states()).toEqual(['在吗 1'])
    vi.advanceTimersByTime(1000)
    expect(line.renew).toHaveBeenCalledTimes(round < 3 ? 1 : 0)
    if (round < 3) ChatOutbox.lineClosed()
  }
  await vi.waitFor(async () => expect(await states()).toEqual(['在吗 0']))

  ChatOutbox.lineClosed()
  // The message is younger than a day, so a new connection sends it a fifth time, under the same
  // id, although it shows as waiting.
  ChatOutbox.lineOpened(makeLine())
  await vi.waitFor(() => expect(texts()).toHaveLength(5))
  ChatOutbox.receiveAnswer({ ctrl: 'ack', msgid: sent[0]?.msgid })
  await vi.waitFor(async () => expect(await states()).toEqual(['在吗 2']))
})

it('takes the echo of a message for its acknowledgement', async () => {
  ChatOutbox.lineOpened(makeLine())
  const messages = [draft('一'), draft('二')]
  for (const message of messages) await ChatOutbox.send({ message })
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  const [first, second] = messages.map(({ msgid, from }) => ({ ctrl: 'one', msgid, from }))
  expect(ChatOutbox.isEcho({ ...first, from: friend })).toBe(false)
  expect(ChatOutbox.isEcho({ ...first })).toBe(true)
  ChatOutbox.receiveAnswer({ ...first })
  // An echo with status 3 leaves the message waiting, not refused, so it shows 0. Both messages
  // count as answered, which empties the outbox.
  ChatOutbox.receiveAnswer({ ...second, sendStatu: 3 })
  await vi.waitFor(async () => expect(await states()).toEqual(['二 0', '一 2']))
  expect(ChatOutbox.isEmpty).toBe(true)
})

it('sends refused and old messages again only when the user taps them', async () => {
  // This id sorts before `messageIdBefore(day)`, so `send` stores the message as waiting and does
  // not try to send it.
  await ChatOutbox.send({ message: draft('上周', { msgid: '1700000000000000' }) })
  const refused = draft('进群')
  await ChatOutbox.send({ message: refused })
  ChatOutbox.receiveAnswer({ ctrl: 'err', msgid: refused.msgid, data: '你已不在当前聊天成员中!' })
  await vi.waitFor(async () => expect(await states()).toEqual(['进群 3', '上周 0']))
  ChatOutbox.lineClosed()
  ChatOutbox.lineOpened(makeLine())
  // Had the opening of the line sent the other two, they would stand before this one in `texts()`.
  await ChatOutbox.send({ message: draft('今天') })
  await vi.waitFor(() => expect(texts()).toEqual(['今天']))
  expect(await states()).toEqual(['今天 1', '进群 3', '上周 0'])

  await ChatOutbox.resend('1700000000000000')
  await ChatOutbox.resend(refused.msgid as string)
  await vi.waitFor(() => expect(texts()).toEqual(['今天', '上周', '进群']))
})

it('sends nothing under another account, and goes on when the author signs in again', async () => {
  const author = AppGlobals.currentUser?.username as string
  await ChatOutbox.send({ message: draft('一') })
  // Made while the author is signed in, but sent after the change: `check` compares `from` with
  // the present user and refuses it.
  const late = draft('晚了')
  ChatOutbox.close()
  signIn('somebody')
  ChatOutbox.lineOpened(makeLine())
  await expect(ChatOutbox.send({ message: late })).rejects.toThrow('登录已失效')
  await ChatOutbox.send({ message: draft('二') })
  await vi.waitFor(() => expect(texts()).toEqual(['二']))
  ChatOutbox.close()
  signIn(author)
  ChatOutbox.lineOpened(makeLine())
  await vi.waitFor(() => expect(texts()).toEqual(['二', '一']))
})

it('refuses what the server would refuse, before the message shows in the chat', async () => {
  await expect(ChatOutbox.send({ message: draft('长'.repeat(5001)) })).rejects.toThrow('不能超过5000字')
  const empty = { message: draft('', { msgtype: '2' }), media: { data: new Uint8Array() } }
  await expect(ChatOutbox.send(empty)).rejects.toThrow('文件是空的')
  // `check` runs before anything is stored, so no row is left behind.
  expect(await states()).toEqual([])
})
