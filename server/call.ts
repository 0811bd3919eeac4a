import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Account } from './tables/people.ts'

/** An answer other than success. The text is for developers. */
export class Refusal extends Error {
  constructor(
    readonly ret: string,
    message = '',
  ) {
    super(message)
  }
}

/** A success with keys beside `data`. */
export class Envelope {
  constructor(readonly keys: Record<string, unknown>) {}
}

const isGiven = (value: unknown) => value !== undefined && value !== null && value !== 'null'

/** One request: who asks, and what for. Parameters come from the query of a GET and from the body of the others. */
export class Call {
  constructor(
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    readonly params: Record<string, unknown>,
    /** The session's user; a guest without one. What the request itself says about its sender is only a claim. */
    readonly account: Account | undefined,
  ) {}

  /** The signed-in user. For requests that guests may not make. */
  get me(): Account {
    if (!this.account) throw new Refusal('4101')
    return this.account
  }

  has(key: string): boolean {
    return isGiven(this.params[key])
  }

  /** A text that has to be there; numbers are taken too. */
  text(key: string): string {
    const value = this.optionalText(key)
    if (value === undefined || value === '') throw new Refusal('4004', `缺少 ${key}`)
    return value
  }

  optionalText(key: string): string | undefined {
    const value = this.params[key]
    if (!isGiven(value)) return undefined
    if (typeof value === 'string') return value
    if (typeof value === 'number' || typeof value === 'boolean') return String(value)
    throw new Refusal('4004', `${key} 不是文本`)
  }

  optionalNumber(key: string): number | undefined {
    const value = this.optionalText(key)
    if (value === undefined || value === '') return undefined
    const number = Number(value)
    if (!Number.isFinite(number)) throw new Refusal('4004', `${key} 不是数字`)
    return number
  }

  /** A number that has to be there. */
  number(key: string): number {
    const value = this.optionalNumber(key)
    if (value === undefined) throw new Refusal('4004', `缺少 ${key}`)
    return value
  }

  /** `key=a&key=b`, `key[]=a`, `a,b` or a JSON list. */
  list(key: string): string[] {
    const value = this.params[key] ?? this.params[`${key}[]`]
    if (!isGiven(value)) return []
    const entries: unknown[] = typeof value === 'string' ? value.split(',') : [value].flat()
    return entries
      .filter((entry) => typeof entry === 'string' || typeof entry === 'number')
      .map(String)
      .filter((entry) => entry !== '')
  }
}
