import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { Caller } from '../callers.ts'
import type { Ground } from '../ground.ts'
import { hashOfToken } from './sessions.ts'

/** So many times the bound of one holds for his address, and for everybody: else he would go on under other names. */
const wider = { address: 2, everybody: 10 }

interface Try {
  /** At what. */
  aim: string
  address: string
  /** Short, whatever he calls himself. */
  name: string
  at: number
}

/**
 * Tries at what only some may know: passwords, codes, whose a number is. They count for who makes them, so that a stranger who
 * guesses keeps nobody else out.
 */
export class Tries {
  private readonly byAim = new Map<string, Try[]>()
  private readonly byAddress = new Map<string, Try[]>()

  /**
   * `most`: at one aim. `mostTogether`: of an address at all aims, for who guesses at one account after the other. A whole school may share
   * an address: it has to be more than the slips of all.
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

  /** The same for a request. Whoever knows the answer hears that he has to wait, and not that it is wrong. */
  count(by: Caller, aim: string, isKnownHere?: boolean) {
    if (!this.admit(by, aim, isKnownHere)) throw new Refusal(Answer.tooManyTries, '尝试次数过多，请稍后再试')
  }

  /** It was right: what the same one has tried before was a slip. */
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
