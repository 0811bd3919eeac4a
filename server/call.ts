import type { FastifyReply, FastifyRequest } from 'fastify'
import { Answer } from '../src/agreed/answers.ts'
import { isLonger } from '../src/agreed/characters.ts'
import type { Account } from './tables/people.ts'

/** An answer other than success. The text is for developers. */
export class Refusal extends Error {
  constructor(
    readonly ret: Answer,
    message = '',
  ) {
    super(message)
  }
}

/** An answer with keys beside `data`, or with a `ret` of its own. */
export class Envelope {
  constructor(readonly keys: Record<string, unknown>) {}
}

/** Enough for an id, a number, a name or a code. What may hold more says so. */
const usualLength = 100

/** Of one form. */
const mostChanges = 20

const isGiven = (value: unknown) => value !== undefined && value !== null && value !== 'null'

/** One request: who asks, and what for. Parameters come from the query of a GET and from the body of the others. */
export class Call {
  /** What its answer tells beside `data`. */
  answerKeys: Readonly<Record<string, unknown>> = {}

  constructor(
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    readonly params: Record<string, unknown>,
    /** The session's user; a guest without one. What the request itself says about its sender is only a claim. */
    readonly account: Account | undefined,
  ) {}

  /** The signed-in user. For requests that guests may not make. */
  get me(): Account {
    if (!this.account) throw new Refusal(Answer.signedOut)
    return this.account
  }

  /** The upload that a file belongs to, and the request that closes it; empty where the client names none. */
  get uploadTask(): string {
    return String(this.request.headers['upload-task'] ?? '').slice(0, usualLength)
  }

  has(key: string): boolean {
    return isGiven(this.params[key])
  }

  /**
   * A form may come whole and name in `changed` what its user has touched: the rest is as old as his page, and counts for nothing.
   * Without `changed`, all that is given counts.
   */
  hasChanged(key: string): boolean {
    return this.has(key) && (!this.has('changed') || this.list('changed', mostChanges).includes(key))
  }

  /** A text that has to be there, not only blanks; numbers are taken too. One that is longer is refused, not cut. */
  text(key: string, longest = usualLength): string {
    const value = this.optionalText(key, longest)
    if (!value?.trim()) throw new Refusal(Answer.unfit, `缺少 ${key}`)
    return value
  }

  /** What a user has written, as typed: blanks count as a text. */
  typedText(key: string, longest: number): string {
    const value = this.optionalText(key, longest)
    if (!value) throw new Refusal(Answer.unfit, `缺少 ${key}`)
    return value
  }

  optionalText(key: string, longest = usualLength): string | undefined {
    const value = this.params[key]
    if (!isGiven(value)) return undefined
    if (typeof value === 'number' || typeof value === 'boolean') return String(value)
    if (typeof value !== 'string') throw new Refusal(Answer.unfit, `${key} 不是文本`)
    if (isLonger(value, longest)) throw new Refusal(Answer.unfit, `${key} 超过 ${longest} 字`)
    return value
  }

  /** `"1"` or `"0"`. */
  flag(key: string): boolean {
    const wanted = this.text(key)
    if (wanted !== '0' && wanted !== '1') throw new Refusal(Answer.unfit, `${key} 无效`)
    return wanted === '1'
  }

  /** What shall hold from now on, or without a word the opposite of what holds now. Not for rights and money: see `flag`. */
  switched(key: string, isOn: boolean): boolean {
    return this.has(key) ? this.flag(key) : !isOn
  }

  optionalNumber(key: string): number | undefined {
    const value = this.optionalText(key)
    if (value === undefined || value === '') return undefined
    const number = Number(value)
    if (!Number.isFinite(number)) throw new Refusal(Answer.unfit, `${key} 不是数字`)
    return number
  }

  /** A number that has to be there. */
  number(key: string): number {
    const value = this.optionalNumber(key)
    if (value === undefined) throw new Refusal(Answer.unfit, `缺少 ${key}`)
    return value
  }

  /** `key=a&key=b`, `key[]=a`, `a,b` or a JSON list. One with more entries, or with longer ones, is refused. */
  list(key: string, most: number, longest = usualLength): string[] {
    const value = this.params[key] ?? this.params[`${key}[]`]
    if (!isGiven(value)) return []
    const entries: unknown[] = typeof value === 'string' ? value.split(',') : [value].flat()
    const texts = entries
      .filter((entry) => typeof entry === 'string' || typeof entry === 'number')
      .map(String)
      .filter((entry) => entry !== '')
    if (texts.length > most) throw new Refusal(Answer.unfit, `${key} 超过 ${most} 个`)
    if (texts.some((text) => isLonger(text, longest)))
      throw new Refusal(Answer.unfit, `${key} 每个不超过 ${longest} 字`)
    return texts
  }
}
