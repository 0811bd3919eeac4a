import type { Account } from '../tables/people.ts'

/** A refusal. Users read its text. */
export class ChatRefusal extends Error {}

/** A name in a list or an object, as text. Empty for other values: `String()` throws for some objects. */
export const nameIn = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** A command of a phone. Its user is that of the socket: a sender named in the frame is ignored. */
export class ChatCommand {
  readonly cmd: string
  readonly msgid: string

  constructor(
    private readonly keys: Record<string, unknown>,
    readonly me: Account,
    /** The one that its phone signed in with; empty without a phone. */
    readonly session: string,
    /** The address of the picture to send, if the server runs the command in a user's name. */
    readonly media?: string,
  ) {
    this.cmd = this.text('cmd')
    this.msgid = this.text('msgid')
  }

  has(key: string): boolean {
    return this.keys[key] !== undefined && this.keys[key] !== null
  }

  /** Empty when there is none. */
  text(key: string): string {
    const value = this.keys[key]
    return typeof value === 'string' ? value : ''
  }

  list(key: string): unknown[] {
    const value = this.keys[key]
    return Array.isArray(value) ? value : []
  }

  names(key: string): string[] {
    return this.list(key).map(nameIn)
  }

  object(key: string): Record<string, unknown> {
    const value = this.keys[key]
    return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {}
  }
}
