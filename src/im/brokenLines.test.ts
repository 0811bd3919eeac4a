/*
 * Sends and receives chat messages while answers are withheld, a line is cut, the channel is
 * closed or the clock is wrong, then checks the stored chat. `interfere` decides what becomes of a
 * frame that the test server is about to send, and `changeNetwork` has the client try again. The
 * user writes through `write`, the friend acts through `theirs`, and `chat` shows the outcome.
 */
import { expect, it, vi } from 'vitest'
import { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { setServerTime } from '@/storage/serverClock'
import { ChatOutbox } from './ChatOutbox'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatBlobDao } from './database/ChatBlobDao'
import { ChatMessageDao } from './database/ChatMessageDao'
import { stampMessage } from './messageId'
import { outcomeOf } from './outcomeOf'
import { friend, me, startTestChat } from './startTestChat'

const changeNetwork = () => ConnectivityMonitor.changes.next('wifi')
/**
 * Newest first, each as text and status: `三 1` still lacks its answer, `三 2` has it.
 */
const chat = async () => (await ChatMessageDao.chatPage(friend)).map(({ data, sendStatu }) => `${data} ${sendStatu}`)

async function write(data: string, values: Partial<ChatMessage> = {}) {
  const message = ChatMessage.of({ msgtype: '1', ...stampMessage(), cmd: 'one', from: me, to: friend, data, ...values })
  await ChatOutbox.send({ message, media: values.other1 ? { data: new Uint8Array([7]) } : undefined })
  return message.msgid as string
}

it('delivers messages once and in order when they are sent again after lost answers', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  const { lines } = server.chat
  // An `ack` whose departure is never sent stays behind, so the messages arrive but remain
  // unanswered.
  lines.interfere = ({ ctrl }, departure) => (ctrl === 'ack' ? undefined : departure.send())
  for (const data of ['一', '二', '三']) await write(data)
  await theirs.until(() => theirs.frames.length === 3)
  expect(await chat()).toEqual(['三 1', '二 1', '一 1'])

  lines.interfere = undefined
  changeNetwork()
  await vi.waitFor(async () => expect(await chat()).toEqual(['三 2', '二 2', '一 2']))
  // A further round trip gives repeated copies time to arrive. Frames without `data` drop out of
  // the comparison.
  await theirs.ask({ cmd: 'listf' })
  expect(theirs.frames.flatMap(({ data }) => data ?? [])).toEqual(['一', '二', '三'])
})

it('receives a picture whole after the connection broke in the middle of it', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  const { lines } = server.chat
  const wasCut = new Promise<void>((resolve) => {
    lines.interfere = ({ msgtype }, departure) => {
      if (msgtype !== '2') return departure.send()
      departure.cut()
      // Cleared at once, so that the picture passes whole when it is sent again.
      lines.interfere = undefined
      resolve()
    }
  })
  // Two characters 5000 times, each standing for one byte: 10,000 bytes. Encoded as UTF-8 they
  // would be 20,000.
  const { msgid } = await theirs.ask({
    cmd: 'one',
    to: me,
    msgtype: '2',
    data: '\x80\xff'.repeat(5000),
    other1: '168#,@126',
  })
  await wasCut
  changeNetwork()
  await vi.waitFor(async () => expect(await ChatBlobDao.loadMedia(msgid, { thumbnail: false })).toHaveLength(10_000))
})

it('moves messages that arrive late to the end of the chat, on both phones', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  ChatSocketChannel.close()
  // Written at second 0 but sent at second 100, after the friend's message of second 50: both must
  // end up newer than that.
  const written = [await write('07', { msgtype: '3', other1: '07' }), await write('在吗')]
  server.clock.advance(50_000)
  await theirs.ask({ cmd: 'one', to: me, msgtype: '1', data: '周六见' })
  server.clock.advance(50_000)
  await ChatSocketChannel.connect()
  for (const msgid of written) expect(await outcomeOf(msgid)).toBe(SendStatus.delivered)
  await vi.waitFor(async () => expect(await chat()).toEqual(['在吗 2', '07 2', '周六见 2']))

  const here = await ChatMessageDao.chatPage(friend)
  expect(here.map(({ send_tm }) => send_tm).toSorted()).toEqual(here.map(({ send_tm }) => send_tm).reverse())
  // The id comes from the stored row, not from `written`: a message that gets another id must take
  // its media along.
  expect(await ChatBlobDao.loadMedia(here[1]?.msgid as string, { thumbnail: false })).toEqual(new Uint8Array([7]))
  const there = () => theirs.frames.filter(({ ctrl }) => ctrl === 'one').map(({ msgid }) => msgid)
  await vi.waitFor(() => expect(there()).toEqual([here[1]?.msgid, here[0]?.msgid]))
})

it('keeps answers below their questions after the clock was ahead for one message', async () => {
  const { signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  const now = () => Date.now() / 1000
  setServerTime(now() + 86_400)
  await outcomeOf(await write('问一'))
  setServerTime(now())
  for (const [answer, question] of [
    ['答一', '问二'],
    ['答二', '问三'],
  ] as const) {
    // In microseconds, 5 ms ahead of this phone's clock: the question written next must still come
    // after this answer.
    const msgid = String((Date.now() + 5) * 1000)
    await theirs.ask({ cmd: 'one', msgid, to: me, msgtype: '1', data: answer })
    await vi.waitFor(async () => expect(await chat()).toContain(`${answer} 2`))
    await outcomeOf(await write(question))
  }
  // `问一` stays the oldest, though the clock was a day ahead when it was written.
  expect(await chat()).toEqual(['问三 2', '答二 2', '问二 2', '答一 2', '问一 2'])
})
