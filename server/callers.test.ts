import { connect } from 'node:net'
import { expect, it, onTestFinished, vi } from 'vitest'
import { startTestServer } from './testing.ts'

it('answers on while a hundred phones of one address keep a stream open', async () => {
  const { visitor } = await startTestServer()
  // A request counts for its address for some seconds at most. Without timers it does so until it ends, and others would get no answer.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const stop = new AbortController()
  const ids = Array.from({ length: 100 }, (_, index) => index.toString(16).padStart(32, '0'))
  const streams = ids.map((id) => visitor.fetch(`/outside/push/?register_id=${id}`, { signal: stop.signal }))
  expect((await Promise.all(streams)).every(({ status }) => status === 200)).toBe(true)
  expect((await visitor.get('/main/start/')).ret).toBe('90')
  stop.abort()
})

it.each([
  ['another address', '10.0.0.2', false],
  ['a user behind the same address', '10.0.0.1', true],
])(
  'answers %s soon while a guest has sent many requests under changing names',
  async (_, remoteAddress, isSignedIn) => {
    const { server, signIn } = await startTestServer()
    const { cookie } = await signIn('100000301')
    const done: string[] = []
    const ask = async (remoteAddress: string, headers: Record<string, string>, name: string) => {
      await server.http.inject({ url: '/main/start/', remoteAddress, headers })
      done.push(name)
    }
    const greedy = Array.from({ length: 40 }, (_, index) => ask('10.0.0.1', { 'user-agent': `${index}` }, 'greedy'))
    await Promise.all([...greedy, ask(remoteAddress, isSignedIn ? { cookie } : {}, 'other')])
    expect(done.indexOf('other')).toBeLessThan(10)
  },
)

const json = 'POST /usr/login/ HTTP/1.1\r\nhost: x\r\ncontent-type: application/json\r\ncontent-length: 60000\r\n\r\n{'

it.each([
  ['a hundred requests', 100, () => json],
  ['more requests than may arrive at a time', 1100, () => json],
  [
    'a hundred uploads',
    100,
    (cookie: string) =>
      `POST /main/feedback_img/ HTTP/1.1\r\nhost: x\r\ncookie: ${cookie}\r\ncontent-type: multipart/form-data; boundary=b\r\n` +
      'content-length: 60000\r\n\r\n--b\r\n',
  ],
])('answers others behind an address while %s from it keep back the rest of their bodies', async (_, count, headOf) => {
  const { server, visitor, address } = await startTestServer()
  await visitor.login('100000301')
  const head = headOf(visitor.cookie)
  let begun = 0
  const haveArrived = new Promise<void>((resolve) => {
    server.http.server.on('request', () => ++begun === count && resolve())
  })
  const halves = Array.from({ length: count }, () => connect(Number(new URL(address).port), 'localhost'))
  for (const socket of halves) socket.on('error', () => {})
  for (const socket of halves) socket.write(head)
  await haveArrived
  const start = performance.now()
  expect((await visitor.post('/usr/send_sms/', { mobile: '12000000301' })).ret).toBe('90')
  expect(performance.now() - start).toBeLessThan(1500)
  for (const socket of halves) socket.destroy()
})

it('ends the oldest requests of an address whose bodies would take too much memory together', async () => {
  const { address } = await startTestServer()
  const head =
    'POST /outside/wechat/share/ HTTP/1.1\r\nhost: x\r\ncontent-type: application/json\r\ncontent-length: 2000000\r\n\r\n{'
  const ended: number[] = []
  const halves = Array.from({ length: 40 }, () => connect(Number(new URL(address).port), 'localhost'))
  for (const [place, socket] of halves.entries()) {
    socket.on('error', () => {}).on('close', () => ended.push(place))
    await new Promise<void>((sent) => socket.write(head, () => sent()))
  }
  await expect.poll(() => ended.length).toBe(8)
  // Not exactly the first eight: connections may overtake each other.
  expect(Math.max(...ended)).toBeLessThan(32)
  for (const socket of halves) socket.destroy()
})

it('ends chat sockets of an address whose unfinished frames would take too much memory together', async () => {
  const { address, signIn } = await startTestServer()
  const { cookie } = await signIn('100000301')
  const [, token] = /Token=(\w+)/.exec(cookie) ?? []
  // The head of a masked text frame of 16 million bytes, and most of the rest.
  const frame = Buffer.alloc(15.9e6)
  frame.writeUInt16BE(0x81ff)
  frame.writeBigUInt64BE(16_000_000n, 2)
  const sockets = Array.from({ length: 5 }, () => connect(Number(new URL(address).port), 'localhost'))
  const ended = sockets.map((socket) => new Promise<string>((end) => socket.once('close', () => end('ended'))))
  for (const socket of sockets) {
    socket.on('error', () => {}).once('data', () => socket.write(frame))
    socket.write(
      `GET /ws/chat/100000301/?Token=${token} HTTP/1.1\r\nhost: x\r\nupgrade: websocket\r\nconnection: upgrade\r\n` +
        `sec-websocket-version: 13\r\nsec-websocket-key: ${'a'.repeat(22)}==\r\n\r\n`,
    )
  }
  expect(await Promise.race(ended)).toBe('ended')
  expect(sockets.filter(({ destroyed }) => !destroyed)).toHaveLength(4)
  for (const socket of sockets) socket.destroy()
})
