import { Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'

/** So many times the bound of one hold for all together: else whoever has many addresses could go on guessing. */
const together = 5

/**
 * Tries at what only some may know: passwords, codes, whose a number is. They count for who makes them, so that a stranger who
 * guesses keeps nobody else out.
 */
export class Tries {
  private readonly made = new Map<string, { by: string; at: number }[]>()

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
  isFree(by: string, aim: string): boolean {
    const recent = this.recent(aim)
    const own = recent.filter((one) => one.by === by)
    if (own.length >= this.most || recent.length >= this.most * together) return false
    this.keep(aim, [...recent, { by, at: this.server.clock.now() }])
    return true
  }

  /** The same for a request. Whoever knows the answer hears that he has to wait, and not that it is wrong. */
  count(by: string, aim: string) {
    if (!this.isFree(by, aim)) throw new Refusal('4016', '尝试次数过多，请稍后再试')
  }

  /** It was right: what the same one has tried before was a slip. */
  forgive(by: string, aim: string) {
    this.keep(
      aim,
      this.recent(aim).filter((one) => one.by !== by),
    )
  }

  private recent(aim: string) {
    const since = this.server.clock.now() - this.time
    return (this.made.get(aim) ?? []).filter(({ at }) => at > since)
  }

  private keep(aim: string, tries: { by: string; at: number }[]) {
    if (tries.length > 0) this.made.set(aim, tries)
    else this.made.delete(aim)
  }
}
