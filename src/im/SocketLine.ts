import { login } from '@/net/login'
import type { ChatFrame, ChatLine } from './ChatFrame'
import { SocketAction, type SocketIsolateMessage, socketIsolateMain } from './socketWorker'

/** The events of a socket, until its end. */
interface LineEvents {
  opened(line: SocketLine): void
  received(frame: ChatFrame): void
  /** The socket has ended, or never opened. */
  ended(): void
  /** `renew` was called: a new socket is wanted. */
  renew(): void
}

interface SocketPort {
  postMessage(message: SocketIsolateMessage): void
  terminate(): void
}

function startWorker(receive: (message: SocketIsolateMessage) => void): SocketPort {
  // For tests in Node: the same socket, in this thread.
  if (import.meta.env.SSR) {
    const postMessage = socketIsolateMain(receive)
    return { postMessage, terminate: () => postMessage({ action: SocketAction.disconnect }) }
  }
  const worker = new Worker(new URL('./socketWorker.ts', import.meta.url), { type: 'module' })
  worker.onmessage = ({ data }: MessageEvent<SocketIsolateMessage>) => receive(data)
  worker.onerror = () => receive({ action: SocketAction.disconnect })
  return worker
}

/**
 * One socket in its own worker. Terminating the worker is the only way to disconnect at once: `close` first sends all that is
 * in the buffer.
 */
export class SocketLine implements ChatLine {
  private readonly worker: SocketPort
  private readonly leaving = new Map<number, (hasLeft: boolean) => void>()
  private nextId = 1
  private isOver = false

  constructor(
    address: string,
    private readonly events: LineEvents,
  ) {
    this.worker = startWorker((message) => this.hear(message))
    this.worker.postMessage({ action: SocketAction.connect, address })
  }

  send(frame: ChatFrame): Promise<boolean> {
    if (this.isOver || !login.isAlive()) return Promise.resolve(false)
    return new Promise((resolve) => {
      const id = this.nextId++
      this.leaving.set(id, resolve)
      this.worker.postMessage({ action: SocketAction.send, frame, id })
    })
  }

  /** Frames are on their way out. */
  get isSending() {
    return this.leaving.size > 0
  }

  renew() {
    if (!this.isOver) this.events.renew()
  }

  /** Ends the socket without an event: whatever it still reports is ignored. */
  end() {
    this.isOver = true
    this.worker.terminate()
    for (const resolve of this.leaving.values()) resolve(false)
    this.leaving.clear()
  }

  private hear({ action, frame, id = 0 }: SocketIsolateMessage) {
    if (this.isOver) return
    if (action === SocketAction.connect) this.events.opened(this)
    else if (action === SocketAction.receive && frame) this.events.received(frame)
    else if (action === SocketAction.send) {
      this.leaving.get(id)?.(true)
      this.leaving.delete(id)
    } else if (action === SocketAction.disconnect) {
      this.end()
      this.events.ended()
    }
  }
}
