import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Server, Socket } from 'node:net'
import { greediest } from './greediest.ts'

interface Connection {
  socket: Socket
  /** Those that the caller has not received whole. */
  answers: Set<ServerResponse>
}

/** For one IP address. All phones of a school may share it. */
const usual = {
  /** Open connections; a browser has six. Each takes a file descriptor, and once those have run out nobody else can connect. */
  connections: 4000,
  /** Bytes of answers that callers have not read yet. They wait in memory. */
  unread: 64e6,
}
/**
 * Requests of one connection that are not answered. Browsers send the next one after the answer, which the server may only then notice to
 * have left.
 */
const mostAtOnce = 2
const interval = 1000

/** An answer counts what waits in its socket, too. */
const unreadBy = ({ socket, answers }: Connection) =>
  answers.size > 0 ? [...answers].reduce((sum, { writableLength }) => sum + writableLength, 0) : socket.writableLength

/**
 * Bounds what the callers behind one address take from the others. Of too many connections, the oldest idle one is ended: uploads go on. If too much is
 * unread, the caller with the most is disconnected: slow phones have little waiting.
 */
export function boundConnections(server: Server, most = usual) {
  /** By the caller's address and port, the oldest first. */
  const open = new Map<string, Map<number, Connection>>()

  server.on('connection', (socket: Socket) => {
    const { remoteAddress = '', remotePort = 0 } = socket
    const own = open.get(remoteAddress) ?? new Map<number, Connection>()
    const answers = new Set<ServerResponse>()
    const connection = { socket, answers }
    open.set(remoteAddress, own.set(remotePort, connection))
    socket.once('close', () => {
      // The port may have a new connection by now.
      if (own.get(remotePort) === connection) own.delete(remotePort)
      if (own.size === 0) open.delete(remoteAddress)
      // Node tells this only to the first answer. The others wait for their turn to be sent.
      for (const answer of answers) if (!answer.socket) answer.emit('close')
    })
    if (own.size > most.connections) oldestOf([...own.values()])?.destroy()
  })

  const find = ({ remoteAddress = '', remotePort = 0 }: Socket) => open.get(remoteAddress)?.get(remotePort)
  server.on('request', ({ socket }: IncomingMessage, answer: ServerResponse) => {
    const { answers } = find(socket) ?? {}
    answer.once('close', () => answers?.delete(answer))
    if (answers && answers.add(answer).size > mostAtOnce) socket.destroy()
  })
  // A chat counts as idle: its phone connects again by itself. Over https, this is another socket than before: the one that is written to.
  server.on('upgrade', ({ socket }: IncomingMessage) => {
    const connection = find(socket)
    if (connection) connection.socket = socket
  })

  const timer = setInterval(() => {
    for (const own of open.values()) {
      const unread = [...own.values()].map((connection) => ({ ...connection, size: unreadBy(connection) }))
      for (const { socket } of greediest(unread, most.unread)) socket.destroy()
    }
  }, interval).unref()
  server.once('close', () => clearInterval(timer))
}

/** Open streams are idle, too, while they have no news. */
const isIdle = ({ answers }: Connection) =>
  [...answers].every(({ headersSent, writableLength }) => headersSent && writableLength === 0)

/**
 * The oldest of the idle connections, if most are idle. Else the oldest of all: a new one is idle, too, until its request arrives, and would
 * always have to go.
 */
function oldestOf(connections: readonly Connection[]): Socket | undefined {
  const idle = connections.filter(isIdle)
  const [oldest] = idle.length > connections.length / 2 ? idle : connections
  return oldest?.socket
}
