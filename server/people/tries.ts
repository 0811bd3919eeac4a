import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { Caller } from '../callers.ts'
import type { Ground } from '../ground.ts'
import { hashOfToken } from './sessions.ts'

/** So many times the bound of one holds for his address, and for everybody: else he would go on under other names. */
const wider = { address: 2, everybody: 10 }

interface Try {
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
  private readonly made = new Map<string, Try[]>()

  constructor(
    private readonly server: Ground,
    private readonly most: number,
    private readonly time: number,
  ) {
    server.errands.everyMinute(() => {
      for (const aim of this.made.keys()) this.keep(aim, this.recent(aim))
    })
  }

  /** Ask before it is known whether a try is right: else many at a time would all be free. */
  isFree(by: Caller, aim: string): boolean {
    const { address } = by
    const name = hashOfToken(by.name)
    const recent = this.recent(aim)
    const near = recent.filter((one) => one.address === address)
    const own = near.filter((one) => one.name === name)
    const isOver =
      own.length >= this.most ||
      near.length >= this.most * wider.address ||
      recent.length >= this.most * wider.everybody
    if (!isOver) this.keep(aim, [...recent, { address, name, at: this.server.clock.now() }])
    return !isOver
  }

  /** The same for a request. Whoever knows the answer hears that he has to wait, and not that it is wrong. */
  count(by: Caller, aim: string) {
    if (!this.isFree(by, aim)) throw new Refusal(Answer.tooManyTries, '尝试次数过多，请稍后再试')
  }

  /** It was right: what the same one has tried before was a slip. */
  forgive(by: Caller, aim: string) {
    const name = hashOfToken(by.name)
    const others = this.recent(aim).filter((one) => one.name !== name)
    this.keep(aim, others)
  }

  private recent(aim: string) {
    const since = this.server.clock.now() - this.time
    return (this.made.get(aim) ?? []).filter(({ at }) => at > since)
  }

  private keep(aim: string, tries: Try[]) {
    if (tries.length > 0) this.made.set(aim, tries)
    else this.made.delete(aim)
  }
}
