/*
 * Plays the server to the one shared `ChatSocketManager`: a fake line collects what is sent, a
 * stub handler replaces the tables, and a subscription gathers the changes. Each test sends
 * commands, then feeds in answers that carry the msgids found in `sent`. The line stays open from
 * test to test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { serverTime } from '@/core/serverTime'
import { setServerTime } from '@/storage/serverClock'
import type { ChatFrame } from './ChatFrame'
import { type ChatChange, ChatSocketManager } from './ChatSocketManager'

const unstorable = '77'
let sent: ChatFrame[] = []
let storing = Promise.resolve()

ChatSocketManager.lineOpened({
  send: async (frame) => sent.push(frame) > 0,
  renew: () => {},
})
ChatSocketManager.handleFrames = async (frames) => {
  // Read anew on each call, so a test can hold back the storing with a pending promise.
  await storing
  const received = frames.map(({ msgid }) => msgid as string)
  if (received.includes(unstorable)) throw new Error('constraint failed')
  return { received, changes: received.map((msgid) => ({ kind: 'notice', ctrl: 'like', msgid })) }
}
const heard: ChatChange[] = []
ChatSocketManager.changes.subscribe((change) => heard.push(change))

afterEach(() => {
  sent = []
  heard.length = 0
})

it.each(['offline', 'fetch_message'])(
  'stores the frames in %s before it acknowledges them, and loses only the one that cannot be stored',
  async (ctrl) => {
    const news = Array.from({ length: 120 }, (_, index) => ({ ctrl: 'like', msgid: String(index) }))
    const answer = ChatSocketManager.sendBusinessMessage({ cmd: 'offline' })
    // The 120 frames are handled in slices of 50, 50 and 20. The second throws because of 77, so
    // its frames are retried one by one, which keeps the acks in order.
    ChatSocketManager.receiveMessage({ ctrl, msgid: sent[0]?.msgid, send_tm: '1781505127.5', msgs: news })
    await answer
    const acknowledged = sent.filter(({ cmd }) => cmd === 'ack').map(({ msgid }) => msgid)
    expect(acknowledged).toEqual(news.map(({ msgid }) => msgid).filter((msgid) => msgid !== unstorable))
    // The count includes the frame that failed, and the changes of missed frames are not published
    // singly.
    expect(heard).toEqual([{ kind: 'offline', count: 120 }])
  },
)

it('resolves a command at once, but one that creates a group only when the group is stored', async () => {
  let isStored = () => {}
  storing = new Promise((resolve) => {
    isStored = resolve
  })
  const [group, friends, request] = ['addg', 'listf', 'acceptf'].map((cmd) =>
    ChatSocketManager.sendBusinessMessage({ cmd }),
  )
  ChatSocketManager.receiveMessage({ ctrl: 'addg', msgid: sent[0]?.msgid, gid: 'g1042' })
  ChatSocketManager.receiveMessage({ ctrl: 'listf', msgid: sent[1]?.msgid })
  ChatSocketManager.receiveMessage({ ctrl: 'err', msgid: sent[2]?.msgid, data: '没有好友请求' })
  await expect(request).rejects.toThrow('没有好友请求')
  await friends
  // `listf` has overtaken `addg`, which still waits in the queue for `storing`.
  expect(heard).toEqual([])
  isStored()
  expect(await group).toMatchObject({ gid: 'g1042' })
  expect(heard).toHaveLength(1)
})

it('keeps the clock that was right when the answer took long', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const asked = Date.now()
  setServerTime(asked / 1000)
  const lists = ChatSocketManager.sendBusinessMessage({ cmd: 'lista' }, { endsWithLine: true })
  // The answer was written 1 s after the question and arrives 19 s later: taken as the present,
  // its `send_tm` would set the clock back by 19 s.
  vi.setSystemTime(asked + 20_000)
  ChatSocketManager.receiveMessage({ ctrl: 'lista', msgid: sent[0]?.msgid, send_tm: String(asked / 1000 + 1) })
  await lists
  expect(serverTime()).toBe(asked + 20_000)
  vi.useRealTimers()
})
