import type { Account } from '../tables/people.ts'

/** Tells the phone that something will not be done. The text is for its user. */
export class ChatRefusal extends Error {}

/** What names somebody or something in a list or a map; empty for everything else, which may not even become a text. */
export const nameIn = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** What a phone asks for. Who asks is known from its socket: what the frame says about that is not read. */
export class ChatCommand {
  readonly cmd: string
  readonly msgid: string

  constructor(
    private readonly keys: Record<string, unknown>,
    readonly me: Account,
    /** The one that its phone signed in with; empty without a phone. */
    readonly session: string,
    /** Where its bytes are, when the server writes in a user's name. */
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
