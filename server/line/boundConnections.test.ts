import { once } from 'node:events'
import { type AddressInfo, connect, createServer } from 'node:net'
import { expect, it, onTestFinished } from 'vitest'
import { boundConnections } from './boundConnections.ts'

it('ends the oldest connection of an address that opens too many, and none of another address', async () => {
  const server = createServer()
  boundConnections(server, 2)
  await once(server.listen(0, '0.0.0.0'), 'listening')
  const { port } = server.address() as AddressInfo
  const ended: string[] = []
  for (const [name, localAddress] of [
    ['a1', '127.0.0.1'],
    ['b1', '127.0.0.2'],
    ['a2', '127.0.0.1'],
    ['a3', '127.0.0.1'],
  ] as const) {
    const socket = connect({ port, host: '127.0.0.1', localAddress })
    onTestFinished(() => void socket.destroy())
    socket.once('close', () => ended.push(name))
    await once(socket, 'connect')
  }
  onTestFinished(() => void server.close())
  await expect.poll(() => ended).toEqual(['a1'])
})
