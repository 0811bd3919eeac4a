import type { Socket } from 'node:net'
import type { Frame } from './frame.ts'
import type { StoredFrame } from './mailboxes.ts'

/** The part of a websocket that is used here. */
export interface ServerSocket {
  readyState: number
  bufferedAmount: number
  on(event: 'message', listener: (data: Buffer) => void): void
  on(event: 'close', listener: () => void): void
  send(text: string, options: { fin?: boolean }, done: () => void): void
  ping(): void
  pause(): void
  resume(): void
  terminate(): void
}

/** A frame on its way out. Tests may lose it. */
interface Departure {
  send(): Promise<void>
  /** Half of it leaves, then the line breaks. */
  cut(): void
}

/** What a line needs from `ChatLines`. */
export interface LineKeeper {
  now(): number
  readFrame(stored: StoredFrame): Promise<Frame>
  /** For tests: stands between a frame and its socket, to lose, delay or cut it. */
  interfere?: (frame: Frame, departure: Departure) => unknown
}

const openState = 1
/** A phone has this long to store and confirm a frame before it is sent again. */
const storingTime = 30_000
const silenceLimit = 60_000
/** After the end of its session, a phone has this long to read why, and to close the socket. */
const readingTime = 10_000

/** One open socket: a phone or browser of a user. */
export class ChatLine {
  /** The session has ended. Nothing more is read from the socket. */
  isOver = false
  /** Frames that the phone has not confirmed, by msgid: when they left. */
  private readonly underWay = new Map<string, number>()
  private queue = Promise.resolve()
  private lastSign
  private bytesRead = 0
  private bytesHeard = 0
  private bytesWaiting = 0

  constructor(
    private readonly lines: LineKeeper,
    private readonly socket: ServerSocket,
    private readonly wire: Pick<Socket, 'bytesRead' | 'remoteAddress'>,
    readonly username: string,
    readonly token: string,
    readonly session: string,
  ) {
    this.lastSign = lines.now()
  }

  get address() {
    return this.wire.remoteAddress ?? ''
  }

  /** Bytes of frames that are arriving, or wait for their turn. They take memory. */
  get size() {
    return this.wire.bytesRead - this.bytesHeard
  }

  /** All frames that have arrived are answered. */
  hasHeard() {
    this.bytesHeard = this.wire.bytesRead
  }

  get isOpen() {
    return !this.isOver && this.socket.readyState === openState
  }

  /** Sends at once, past the queue. `kept`: stored frames inside this answer. */
  answer(frame: Frame, kept: readonly StoredFrame[] = []) {
    this.transmit(frame, kept).catch((error) => console.error(error))
  }

  /** One after the other, so that a single picture is in memory at a time. */
  deliver(stored: StoredFrame): Promise<void> {
    this.underWay.set(stored.frame.msgid, Number.POSITIVE_INFINITY)
    this.queue = this.queue
      .then(async () => {
        if (this.isOpen) await this.transmit(await this.lines.readFrame(stored), [stored])
      })
      .catch((error) => console.error(error))
    return this.queue
  }

  /** The phone may still be storing it: then it need not be sent again. */
  isUnderWay({ frame }: StoredFrame): boolean {
    const leftAt = this.underWay.get(frame.msgid)
    return leftAt !== undefined && this.lines.now() - leftAt < storingTime
  }

  confirmed(msgid: string) {
    this.underWay.delete(msgid)
  }

  /**
   * Ends the session: stops reading, and tells the phone why. The phone closes the socket: closed by the server, it would reconnect at
   * once.
   */
  dismiss(farewell?: string) {
    if (this.isOver) return
    this.isOver = true
    this.lastSign = this.lines.now()
    this.socket.pause()
    if (farewell) this.answer({ ctrl: 'exit', msgid: String(this.lines.now() * 1000), data: farewell })
  }

  /** Makes room for others. The phone sends again what was not answered. */
  end() {
    this.isOver = true
    this.socket.terminate()
  }

  /** Closes the socket of a phone that no longer answers. Bytes in either direction count as an answer: pictures can take long. */
  checkLife() {
    const { bytesRead } = this.wire
    const { bufferedAmount } = this.socket
    const isAlive = bytesRead > this.bytesRead || bufferedAmount < this.bytesWaiting
    if (isAlive && !this.isOver) this.lastSign = this.lines.now()
    this.bytesRead = bytesRead
    this.bytesWaiting = bufferedAmount
    if (this.lines.now() - this.lastSign >= (this.isOver ? readingTime : silenceLimit)) this.socket.terminate()
    else this.socket.ping()
  }

  private async transmit(frame: Frame, kept: readonly StoredFrame[]) {
    const ids = kept.map((stored) => stored.frame.msgid)
    for (const msgid of ids) this.underWay.set(msgid, Number.POSITIVE_INFINITY)
    const text = JSON.stringify(frame)
    const send = (part: string, options = {}) =>
      new Promise<void>((resolve) => this.socket.send(part, options, () => resolve()))
    const departure: Departure = {
      send: () => send(text),
      cut: () => void send(text.slice(0, text.length / 2), { fin: false }).then(() => this.socket.terminate()),
    }
    await (this.lines.interfere ? this.lines.interfere(frame, departure) : departure.send())
    for (const msgid of ids) if (this.underWay.has(msgid)) this.underWay.set(msgid, this.lines.now())
  }
}
