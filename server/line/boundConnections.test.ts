/*
 * Runs `boundConnections` on a real server with small bounds and checks which callers it
 * disconnects. Each test starts its own server, opens named connections in a fixed order, and
 * polls `ended` until the expected names are there. The order of the calls matters, because among
 * equally slow connections the oldest goes first.
 */
import { once } from 'node:events'
import { createServer, type RequestListener } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { expect, it, onTestFinished, vi } from 'vitest'
import { boundConnections } from './boundConnections.ts'

const ask = 'GET / HTTP/1.1\r\nhost: x\r\n\r\n'

/** `call` opens a connection by the name of its caller, and sends a text. `ended` names those that the server has ended. */
async function start(most: { connections: number; unread: number }, answer: RequestListener) {
  const server = createServer(answer)
  boundConnections(server, most)
  await once(server.listen(0, '0.0.0.0'), 'listening')
  const { port } = server.address() as AddressInfo
  const ended: string[] = []
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  const call = async (name: string, text = '', localAddress = '127.0.0.1') => {
    const socket = connect({ port, host: '127.0.0.1', localAddress }).on('error', () => {})
    // Calls have to be awaited one after the other: whichever connection the server accepts next
    // is taken for this caller's.
    const [accepted] = await once(server, 'connection')
    accepted.once('close', () => ended.push(name))
    if (!text) return
    // It reads nothing.
    socket.pause().write(text)
    await once(server, 'request')
  }
  return { call, ended }
}

it('ends the slowest connection of an address that opens too many, and none of another address', async () => {
  // Only the interval that measures the pace is faked; the sockets go on in real time.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const { call, ended } = await start({ connections: 3, unread: 1e6 }, () => {})
  const upload = 'POST / HTTP/1.1\r\nhost: x\r\ncontent-length: 1000000\r\n\r\n'
  await call('upload', upload + 'x'.repeat(10e3))
  await call('upload that has stopped', upload)
  await call('another address', '', '127.0.0.2')
  await call('idle')
  // One tick halves the first pace of 10,000 and adds the bytes moved: about 15,053 for the
  // upload, 5,053 for the stopped one, 5,000 for the idle one. Later connections still have
  // 10,000, so `new` goes before `newer` by age.
  vi.advanceTimersByTime(1000)
  await call('new')
  // Wait before the next call: until its close is noticed, the ended connection still counts and
  // would be picked again.
  await expect.poll(() => ended).toEqual(['idle'])
  await call('newer')
  await expect.poll(() => ended).toEqual(['idle', 'upload that has stopped'])
  await call('newest')
  await expect.poll(() => ended).toEqual(['idle', 'upload that has stopped', 'new'])
})

it('ends a connection that sends requests without waiting for the answers', async () => {
  const { call, ended } = await start({ connections: 9, unread: 1e6 }, () => {})
  await call('two', ask.repeat(2))
  await call('three', ask.repeat(3))
  await expect.poll(() => ended).toEqual(['three'])
})

it('breaks off a body in tiny chunks, which would fill the memory, and no other', async () => {
  const { call, ended } = await start({ connections: 9, unread: 1e6 }, (request) => void request.resume())
  const begin = 'POST / HTTP/1.1\r\nhost: x\r\ntransfer-encoding: chunked\r\n\r\n'
  await call('small form', `${begin}${'1\r\nx\r\n'.repeat(50)}`)
  await call('long upload', `${begin}${`3e8\r\n${'x'.repeat(1000)}\r\n`.repeat(200)}`)
  // The 101st chunk brings this body to 101 bytes, where 50,500 are needed. The long upload has
  // 101,000 by then, and the small form stops at 50 chunks, before the rule applies.
  await call('crumbs', `${begin}${'1\r\nx\r\n'.repeat(200)}`)
  await expect.poll(() => ended).toEqual(['crumbs'])
})

it('disconnects the callers who leave the most unread, when it is too much for their address', async () => {
  // More than the system takes over from the server.
  const long = 'x'.repeat(20e6)
  const { call, ended } = await start({ connections: 9, unread: 30e6 }, ({ url }, reply) => {
    reply.end(url === '/' ? long : long.repeat(2))
  })
  await call('slow', ask)
  await call('greedy', ask.replace('/', '/long'))
  await call('another address', ask, '127.0.0.2')
  // The interval is real here and looks once a second, so the poll needs more time than its
  // default. Of about 20 and 40 MB, the smaller fits into 30 MB and the larger does not.
  await expect.poll(() => ended, { timeout: 5000 }).toEqual(['greedy'])
})
