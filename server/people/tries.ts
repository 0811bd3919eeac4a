import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { Caller } from '../callers.ts'
import type { Ground } from '../ground.ts'
import { hashOfToken } from './sessions.ts'

/**
 * How many times higher the limits are for one IP address, and for all callers together. Without these, an attacker would go on under other
 * names.
 */
const wider = { address: 2, everybody: 10 }

interface Try {
  /** What is guessed at, such as a phone number. */
  aim: string
  address: string
  /** A hash, because a caller's name may be long. */
  name: string
  at: number
}

/** Rate limit for guessing passwords and codes. It counts per caller first, so that a stranger cannot lock out the owner. */
export class Tries {
  private readonly byAim = new Map<string, Try[]>()
  private readonly byAddress = new Map<string, Try[]>()

  /**
   * `most`: attempts of one caller at one aim. `mostTogether`: attempts from one IP address at all aims, against guessing at one account
   * after the other. It has to be more than the slips of a whole school, which may share an address.
   */
  constructor(
    private readonly server: Ground,
    private readonly most: number,
    private readonly time: number,
    private readonly mostTogether = Number.POSITIVE_INFINITY,
  ) {
    server.errands.everyMinute(() => {
      for (const tries of [this.byAim, this.byAddress]) {
        for (const key of tries.keys()) this.keep(tries, key, this.recent(tries, key))
      }
    })
  }

  /**
   * Counts an attempt, and tells whether it is allowed. Call it before the check, or parallel attempts all pass.
   *
   * `isKnownHere`: the account's owner has signed in from this address before. The bound of all attempts from the address then does not
   * hold, or one attacker would lock out every neighbour.
   */
  admit(by: Caller, aim: string, isKnownHere = false): boolean {
    const { address } = by
    const name = hashOfToken(by.name)
    const recent = this.recent(this.byAim, aim)
    const near = recent.filter((one) => one.address === address)
    const own = near.filter((one) => one.name === name)
    const together = this.recent(this.byAddress, address)
    const isOver =
      own.length >= this.most ||
      near.length >= this.most * wider.address ||
      recent.length >= this.most * wider.everybody ||
      (together.length >= this.mostTogether && !isKnownHere)
    if (isOver) return false
    const latest = { aim, address, name, at: this.server.clock.now() }
    this.keep(this.byAim, aim, [...recent, latest])
    if (this.mostTogether < Number.POSITIVE_INFINITY) this.keep(this.byAddress, address, [...together, latest])
    return true
  }

  /** Like `admit`, but refuses the request. So even a user with the right password reads "too many tries", and not "wrong password". */
  count(by: Caller, aim: string, isKnownHere?: boolean) {
    if (!this.admit(by, aim, isKnownHere)) throw new Refusal(Answer.tooManyTries, '尝试次数过多，请稍后再试')
  }

  /** Call it after a right attempt: what the same caller tried before were slips, and no longer counts. */
  forgive(by: Caller, aim: string) {
    const name = hashOfToken(by.name)
    const isOther = (one: Try) => one.aim !== aim || one.name !== name
    this.keep(this.byAim, aim, this.recent(this.byAim, aim).filter(isOther))
    this.keep(this.byAddress, by.address, this.recent(this.byAddress, by.address).filter(isOther))
  }

  private recent(tries: Map<string, Try[]>, key: string) {
    const since = this.server.clock.now() - this.time
    return (tries.get(key) ?? []).filter(({ at }) => at > since)
  }

  private keep(tries: Map<string, Try[]>, key: string, left: Try[]) {
    if (left.length > 0) tries.set(key, left)
    else tries.delete(key)
  }
}
