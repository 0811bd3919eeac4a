import type { FastifyReply, FastifyRequest } from 'fastify'
import { Answer } from '../src/agreed/answers.ts'
import { isLonger } from '../src/agreed/characters.ts'
import type { Account } from './tables/people.ts'

/** A refusal. Users read `message` as it is. */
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

/** Longest text of a parameter, unless a route allows more: enough for an id, a number, a name or a code. */
const usualLength = 100

/** Most fields that `changed` may name. */
const mostChanges = 20

const isGiven = (value: unknown) => value !== undefined && value !== null && value !== 'null'

/** One request: who asks, and what for. Parameters come from the query of a GET and from the body of the others. */
export class Call {
  /** Keys that the answer has beside `data`. */
  answerKeys: Readonly<Record<string, unknown>> = {}

  constructor(
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
    readonly params: Record<string, unknown>,
    /** The session's user; undefined for a guest. User names in the parameters prove nothing: any caller can send them. */
    readonly account: Account | undefined,
  ) {}

  /** The signed-in user. Refuses guests. */
  get me(): Account {
    if (!this.account) throw new Refusal(Answer.signedOut)
    return this.account
  }

  /** Id of an upload: its files have it in common with the request that completes it. Empty if the client sends none. */
  get uploadTask(): string {
    return String(this.request.headers['upload-task'] ?? '').slice(0, usualLength)
  }

  /** When the phone sent the request, by its own clock. Undefined for older apps. */
  get sentAt(): number | undefined {
    return Number(this.request.headers['sent-at']) || undefined
  }

  has(key: string): boolean {
    return isGiven(this.params[key])
  }

  /**
   * Whether the user has edited this field. A phone may send the whole form, and name the edited fields in `changed`: the others may be out
   * of date, and are ignored. Without `changed`, all given fields count.
   */
  hasChanged(key: string): boolean {
    return this.has(key) && (!this.has('changed') || this.list('changed', mostChanges).includes(key))
  }

  /** A required text. Numbers are accepted, too. A blank or too long one is refused, not cut. */
  text(key: string, longest = usualLength): string {
    const value = this.optionalText(key, longest)
    if (!value?.trim()) throw new Refusal(Answer.unfit, `缺少 ${key}`)
    return value
  }

  /** A required text that a user has typed. Blanks alone are accepted. */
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

  /**
   * The new state of a switch. A request that names none toggles the present state. For rights and money use `flag`, which requires a
   * value.
   */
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

  /** A required number. */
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
