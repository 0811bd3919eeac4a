import { onTestFinished } from 'vitest'
import type { Visitor } from '../testing.ts'

// biome-ignore lint/suspicious/noExplicitAny: tests look into frames of every kind
type AnyFrame = Record<string, any>

let lastId = 0

/** As phones make them: ascending, and none twice, also when two phones write within one millisecond. */
function nextId(): string {
  lastId = Math.max(Date.now() * 1000 + 500, lastId + 1)
  return String(lastId)
}

/** The socket of a signed-in visitor. It confirms nothing by itself. */
export class TestPhone {
  /** All that has come, in order. */
  readonly frames: AnyFrame[] = []
  isClosed = false
  private readonly listeners = new Set<() => void>()

  // biome-ignore lint/suspicious/noExplicitAny: the package has no types
  private constructor(readonly socket: any) {
    socket.on('message', (data: Buffer) => this.changed(() => this.frames.push(JSON.parse(String(data)))))
    socket.on('close', () => this.changed(() => (this.isClosed = true)))
    socket.on('error', () => {})
    onTestFinished(() => socket.terminate())
  }

  static async open(address: string, visitor: Visitor): Promise<TestPhone> {
    const { WebSocket } = await import('ws' as string)
    const { username, Token } = Object.fromEntries(visitor.cookie.split('; ').map((pair) => pair.split('=')))
    const phone = new TestPhone(new WebSocket(`${address.replace('http', 'ws')}/ws/chat/${username}/?Token=${Token}`))
    await new Promise((resolve) => phone.socket.once('open', resolve))
    return phone
  }

  /** Sends a command, with a new id unless it has one, and resolves to its answer. */
  async ask(command: AnyFrame): Promise<AnyFrame> {
    const msgid = command.msgid ?? nextId()
    const earlier = this.frames.length
    this.send({ ...command, msgid })
    return this.next((frame) => frame.msgid === msgid, earlier)
  }

  send(frame: AnyFrame) {
    this.socket.send(JSON.stringify(frame))
  }

  /** The first frame that fits, not counting the first `after` ones. */
  async next(fits: (frame: AnyFrame) => boolean, after = 0): Promise<AnyFrame> {
    const find = () => this.frames.slice(after).find(fits)
    await this.until(() => find() !== undefined)
    return find() as AnyFrame
  }

  until(isTrue: () => boolean): Promise<void> {
    return new Promise((resolve) => {
      const check = () => {
        if (!isTrue()) return
        this.listeners.delete(check)
        resolve()
      }
      this.listeners.add(check)
      check()
    })
  }

  private changed(change: () => void) {
    change()
    for (const listener of this.listeners) listener()
  }
}
