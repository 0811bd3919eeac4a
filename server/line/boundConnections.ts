import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Server, Socket } from 'node:net'
import { greediest } from './greediest.ts'

interface Connection {
  /** Over https, the one that encrypts. */
  socket: Socket
  /** Those that the caller has not received whole. */
  answers: Set<ServerResponse>
  /** Bytes that it had read and written a second ago. */
  bytes: number
  /** Bytes that it has read and written lately: what is a second older counts half. */
  pace: number
}

/** For one IP address. All phones of a school may share it. */
const usual = {
  /** Open connections; a browser has six. Each takes a file descriptor, and once those have run out nobody else can connect. */
  connections: 4000,
  /** Bytes of answers that callers have not read yet. They wait in memory. */
  unread: 64e6,
}
/**
 * Requests of one connection that are not answered. Browsers send the next one when they have the answer; the server may notice only
 * then that it has left.
 */
const mostAtOnce = 2
/** The pace that a new connection begins with, or it would go before its request arrives. */
const firstPace = 10e3
const interval = 1000

/** Bytes that each chunk of a body has to hold on average, after the first hundred: a chunk of one byte takes a kilobyte of memory. */
const smallestChunk = 500

/** Breaks off a body in tiny chunks. Browsers do not send bodies in chunks: they name the length. */
function boundChunks(request: IncomingMessage) {
  if (!request.headers['transfer-encoding']) return
  const push = request.push.bind(request)
  let count = 0
  let bytes = 0
  request.push = (chunk: Buffer | null) => {
    bytes += chunk?.length ?? 0
    if (++count > 100 && bytes < count * smallestChunk) request.destroy()
    return push(chunk)
  }
}

/** An answer counts what waits in its socket, too. */
const unreadBy = ({ socket, answers }: Connection) =>
  answers.size > 0 ? [...answers].reduce((sum, { writableLength }) => sum + writableLength, 0) : socket.writableLength

/** The oldest of those with the same pace. */
const slowestOf = (connections: readonly Connection[]) =>
  connections.reduce((one, next) => (next.pace < one.pace ? next : one))

/**
 * Bounds what the callers behind one address take from the others. Of too many connections, the one that moves the least is ended: uploads
 * go on, and chats connect again by themselves. If too much is unread, the caller with the most is disconnected: slow phones have little
 * waiting.
 */
export function boundConnections(server: Server, most = usual) {
  /** By the caller's address and port, the oldest first. */
  const open = new Map<string, Map<number, Connection>>()

  server.on('connection', (socket: Socket) => {
    const { remoteAddress = '', remotePort = 0 } = socket
    const own = open.get(remoteAddress) ?? new Map<number, Connection>()
    const answers = new Set<ServerResponse>()
    const connection = { socket, answers, bytes: 0, pace: firstPace }
    open.set(remoteAddress, own.set(remotePort, connection))
    socket.once('close', () => {
      // The port may have a new connection by now.
      if (own.get(remotePort) === connection) own.delete(remotePort)
      if (own.size === 0) open.delete(remoteAddress)
      // Node tells this only to the first answer. The others wait for their turn to be sent.
      for (const answer of answers) if (!answer.socket) answer.emit('close')
    })
    if (own.size > most.connections) slowestOf([...own.values()]).socket.destroy()
  })

  const find = ({ remoteAddress = '', remotePort = 0 }: Socket) => open.get(remoteAddress)?.get(remotePort)
  server.on('request', (request: IncomingMessage, answer: ServerResponse) => {
    boundChunks(request)
    const { socket } = request
    const { answers } = find(socket) ?? {}
    answer.once('close', () => answers?.delete(answer))
    if (answers && answers.add(answer).size > mostAtOnce) request.destroy()
  })
  server.on('secureConnection', (socket: Socket) => {
    const connection = find(socket)
    if (connection) Object.assign(connection, { socket, bytes: 0 })
  })

  const timer = setInterval(() => {
    for (const own of open.values()) {
      for (const connection of own.values()) {
        const { bytesRead, bytesWritten } = connection.socket
        const bytes = bytesRead + bytesWritten
        connection.pace = connection.pace / 2 + bytes - connection.bytes
        connection.bytes = bytes
      }
      const unread = [...own.values()].map((connection) => ({ ...connection, size: unreadBy(connection) }))
      for (const { socket } of greediest(unread, most.unread)) socket.destroy()
    }
  }, interval).unref()
  server.once('close', () => clearInterval(timer))
}
