import type { Server, Socket } from 'node:net'

/** A browser opens six connections, and all phones of a school may share one address. */
const usual = 4000

/**
 * Lets one address hold at most `most` connections open; one more ends the oldest. Each takes a file descriptor, and once those have run
 * out nobody else can connect.
 */
export function boundConnections(server: Server, most = usual) {
  const open = new Map<string, Set<Socket>>()
  server.on('connection', (socket: Socket) => {
    const { remoteAddress = '' } = socket
    const own = open.get(remoteAddress) ?? new Set()
    open.set(remoteAddress, own.add(socket))
    socket.once('close', () => {
      own.delete(socket)
      if (own.size === 0) open.delete(remoteAddress)
    })
    const [oldest] = own
    if (own.size > most) oldest?.destroy()
  })
}
