import { expect, it, vi } from 'vitest'
import { ChatMessage } from '@/models/ChatMessage'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { ChatOutbox } from './ChatOutbox'
import { ChatBlobDao } from './database/ChatBlobDao'
import { ChatMessageDao } from './database/ChatMessageDao'
import { nextMessageId } from './messageId'
import { friend, me, startTestChat } from './startTestChat'

const changeNetwork = () => ConnectivityMonitor.changes.next('wifi')
const chat = async () => (await ChatMessageDao.chatPage(friend)).map(({ data, sendStatu }) => `${data} ${sendStatu}`)

const write = (data: string) =>
  ChatOutbox.send({
    message: ChatMessage.of({ msgtype: '1', msgid: nextMessageId(), cmd: 'one', from: me, to: friend, data }),
  })

it('delivers once and in order what was sent again after lost answers', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  const { lines } = server.chat
  lines.interfere = ({ ctrl }, departure) => (ctrl === 'ack' ? undefined : departure.send())
  for (const data of ['一', '二', '三']) await write(data)
  await theirs.until(() => theirs.frames.length === 3)
  expect(await chat()).toEqual(['三 1', '二 1', '一 1'])

  lines.interfere = undefined
  changeNetwork()
  await vi.waitFor(async () => expect(await chat()).toEqual(['三 2', '二 2', '一 2']), 5000)
  await theirs.ask({ cmd: 'listf' })
  expect(theirs.frames.flatMap(({ data }) => data ?? [])).toEqual(['一', '二', '三'])
})

it('gets a picture whole when the line broke in the middle of it', async () => {
  const { server, signIn, phoneOf } = await startTestChat()
  const theirs = await phoneOf(friend)
  await signIn()
  const { lines } = server.chat
  const wasCut = new Promise<void>((resolve) => {
    lines.interfere = ({ msgtype }, departure) => {
      if (msgtype !== '2') return departure.send()
      departure.cut()
      lines.interfere = undefined
      resolve()
    }
  })
  const { msgid } = await theirs.ask({
    cmd: 'one',
    to: me,
    msgtype: '2',
    data: '\x80\xff'.repeat(5000),
    other1: '168#,@126',
  })
  await wasCut
  changeNetwork()
  await vi.waitFor(
    async () => expect(await ChatBlobDao.loadMedia(msgid, { thumbnail: false })).toHaveLength(10_000),
    5000,
  )
})
