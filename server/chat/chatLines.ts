import type { Socket } from 'node:net'
import { readJson } from '../bodies.ts'
import { callers, makeRoom } from '../callers.ts'
import type { Ground } from '../ground.ts'
import { inTurn } from '../inTurn.ts'
import { greediest } from '../line/greediest.ts'
import { hashOfToken } from '../people/sessions.ts'
import type { Account } from '../tables/people.ts'
import { ChatLine, type LineKeeper, type ServerSocket } from './chatLine.ts'
import type { Frame } from './frame.ts'
import type { StoredFrame } from './mailboxes.ts'

const pingInterval = 20_000
/** Sockets of one user. Each may hold a large frame in memory, and those of lost connections stay for a minute. */
const mostLines = 10
/** Bytes of frames that arrive from one IP address at the same time. One with a large picture takes 16 MB. */
const mostArriving = 64e6
const arrivalInterval = 1000

/** One frame at a time, with room for the event loop in between: thousands in a row would block it for seconds. */
const inOrder = inTurn(1)

/** What the lines need from the service behind them. */
interface LineService {
  /** Frames of one line come one after the other. */
  handle(line: ChatLine, me: Account, keys: Record<string, unknown>): Promise<void>
  readFrame(stored: StoredFrame): Promise<Frame>
}

/** All open sockets, and whose they are. */
export class ChatLines implements LineKeeper {
  interfere?: LineKeeper['interfere']
  private readonly lines = new Set<ChatLine>()
  private isClosed = false

  constructor(
    private readonly server: Ground,
    private readonly service: LineService,
  ) {
    server.sessions.onEnd = (session, farewell) => {
      for (const line of this.lines) if (line.session === session) line.dismiss(farewell)
    }
    const timers = [
      setInterval(() => this.checkLife(), pingInterval).unref(),
      setInterval(() => this.boundArrivals(), arrivalInterval).unref(),
    ]
    server.http.addHook('preClose', async () => {
      for (const timer of timers) clearInterval(timer)
      this.isClosed = true
    })
  }

  now = () => this.server.clock.now()
  readFrame = (stored: StoredFrame) => this.service.readFrame(stored)

  of(username: string): ChatLine[] {
    return [...this.lines].filter((line) => line.username === username && line.isOpen)
  }

  /** A phone has opened a socket. */
  open(socket: ServerSocket, wire: Socket, username: string, token: string) {
    const line = new ChatLine(this, socket, wire, username, token, hashOfToken(token))
    const caller = { address: line.address, name: username, account: username }
    let turn = Promise.resolve()
    let waiting = 0
    const hearInTurn = async (data: Buffer) => {
      // An answer with pictures takes longer. Other sockets are read meanwhile.
      let answered: Promise<void> | undefined
      await inOrder(() => {
        const start = performance.now()
        answered = this.hear(line, String(data)).catch((error) => console.error(error))
        return makeRoom(start)
      })
      await answered
      if (--waiting > 0 || line.isOver) return
      line.hasHeard()
      socket.resume()
    }
    socket.on('message', (data) => {
      waiting++
      // Back-pressure: further frames wait on the phone, not in memory here.
      socket.pause()
      turn = turn.then(() => callers.run(caller, hearInTurn, data))
    })
    socket.on('close', () => this.lines.delete(line))
    this.lines.add(line)
    if (this.findUser(line))
      this.of(username)
        .at(-mostLines - 1)
        ?.end()
  }

  /** For the timer, and for tests that moved the clock. */
  checkLife() {
    for (const line of this.lines) line.checkLife()
  }

  /** Ends the lines with the longest frames where those from one address take too much memory. */
  private boundArrivals() {
    const byAddress = new Map<string, ChatLine[]>()
    for (const line of this.lines) {
      const others = byAddress.get(line.address)
      if (others) others.push(line)
      else byAddress.set(line.address, [line])
    }
    for (const lines of byAddress.values()) for (const line of greediest(lines, mostArriving)) line.end()
  }

  private async hear(line: ChatLine, text: string) {
    const me = this.findUser(line)
    const keys = me && readObject(text)
    if (keys) await this.service.handle(line, me, keys)
  }

  /** A socket without a valid session is told so once, and then ignored. */
  private findUser(line: ChatLine): Account | undefined {
    // Once the server closes, nothing can be written any more: phones send again what was not answered.
    if (line.isOver || this.isClosed) return undefined
    const me = this.server.sessions.find(line.username, line.token)
    if (!me) line.dismiss('登录已失效，请重新登录')
    return me
  }
}

function readObject(text: string): Record<string, unknown> | undefined {
  const value = readJson(text)
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : undefined
}
