import { AppLogger } from '@/core/AppLogger'
import { type ChatFrame, readFrame, writeFrame } from './ChatFrame'

export enum SocketAction {
  /** To the worker: open the socket at `address`. Back: it is open. */
  connect,
  /** To the worker: send the frame. Back, with its `id`: it has left this device. */
  send,
  receive,
  /** From the worker: the socket has ended, or never opened. To the worker: end it. */
  disconnect,
}

/** Between a page and the worker that holds its socket. */
export interface SocketIsolateMessage {
  action: SocketAction
  address?: string
  frame?: ChatFrame
  id?: number
}

const longestPause = 50
/** When the send buffer has not shrunk for so long, the connection is dead. */
const stallPatience = 30_000

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Waits until a frame has left, by polling the send buffer: WebSocket has no event for it. False: the connection has ended. */
async function emptyBuffer(socket: WebSocket) {
  let rest = socket.bufferedAmount
  let movedAt = Date.now()
  for (let pause = 1; socket.bufferedAmount > 0 && socket.readyState === socket.OPEN; pause *= 2) {
    await wait(Math.min(pause, longestPause))
    if (socket.bufferedAmount < rest) movedAt = Date.now()
    else if (Date.now() - movedAt > stallPatience) return false
    rest = socket.bufferedAmount
  }
  return socket.readyState === socket.OPEN
}

/** Holds one socket. Frames are encoded and decoded here, in the worker: pictures would block the page. */
export function socketIsolateMain(post: (message: SocketIsolateMessage) => void) {
  let socket: WebSocket | undefined

  function open(address: string) {
    socket = new WebSocket(address)
    socket.onopen = () => post({ action: SocketAction.connect })
    // `onclose` follows.
    socket.onerror = () => AppLogger.warning('unreachable or broken', 'socket')
    socket.onclose = () => post({ action: SocketAction.disconnect })
    socket.onmessage = ({ data }) => {
      try {
        post({ action: SocketAction.receive, frame: readFrame(data) })
      } catch {
        // Without the error, which would quote a user's message.
        AppLogger.warning('unreadable frame', 'socket')
      }
    }
  }

  async function send({ frame, id }: SocketIsolateMessage) {
    if (!socket || !frame) return
    socket.send(writeFrame(frame))
    post({ action: (await emptyBuffer(socket)) ? SocketAction.send : SocketAction.disconnect, id })
  }

  return (message: SocketIsolateMessage) => {
    if (message.action === SocketAction.connect) open(message.address ?? '')
    else if (message.action === SocketAction.send) send(message)
    else if (message.action === SocketAction.disconnect) socket?.close()
  }
}

if ('WorkerGlobalScope' in globalThis) {
  const receive = socketIsolateMain((message) => self.postMessage(message))
  self.onmessage = ({ data }: MessageEvent<SocketIsolateMessage>) => receive(data)
}
