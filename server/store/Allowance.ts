import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { callers } from '../callers.ts'

/** In bytes, characters or people. All phones of a school may share one IP address. */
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
    // What the account adds while its address is full. Users who were busy before must not be locked out until the next day.
    const basic = `basic ${caller.account}`
    const isFull = sumOf(address) > most.address
    const isOver = account ? sumOf(account) > most.account || (isFull && sumOf(basic) > most.basic) : isFull
    if (isOver) throw new Refusal(Answer.tooManyTries, '操作过于频繁，请稍后再试')
    for (const key of [address, account, isFull && basic]) if (key) this.taken.set(key, sumOf(key))
  }
}
