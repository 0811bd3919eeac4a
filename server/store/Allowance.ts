import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { callers } from '../callers.ts'

/** In bytes or characters. All phones of a school may share one IP address. */
interface Bounds {
  account: number
  address: number
  /** What each account can still add when its address has reached the limit. */
  basic: number
}

/** Rate limit on what one caller makes the server keep or send to others. What the server does by itself is free. */
export class Allowance {
  private began = 0
  private readonly taken = new Map<string, number>()

  constructor(
    private readonly most: Bounds,
    private readonly time: number,
  ) {}

  /** Throws a `Refusal` where it is too much. In a transaction, that takes back the change. */
  take(size: number) {
    const caller = callers.getStore()
    if (!caller || size <= 0) return
    if (Date.now() - this.began > this.time) {
      this.began = Date.now()
      this.taken.clear()
    }
    const { most } = this
    const sumOf = (key: string) => (this.taken.get(key) ?? 0) + size
    const account = caller.account && `account ${caller.account}`
    const address = `address ${caller.address}`
    const own = account ? sumOf(account) : 0
    const together = sumOf(address)
    const isBasic = account && own <= most.basic
    if (own > most.account || (together > most.address && !isBasic))
      throw new Refusal(Answer.tooManyTries, '操作过于频繁，请稍后再试')
    if (account) this.taken.set(account, own)
    this.taken.set(address, together)
  }
}
