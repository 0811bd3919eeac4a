import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import { callers } from '../callers.ts'
import { hour } from '../clock.ts'

/** Bytes that a record takes beside its text: its places in the lookups. */
const upkeep = 1000
/**
 * Bytes in an hour. The photos of a large wedding, with a note for each, take 10 MB. All phones of a school may share one IP address. So
 * each account can still add `basic` when the address has reached its limit: enough to sign in, book and pay.
 */
const most = { account: 20e6, address: 80e6, basic: 50e3 }

/** Rate limit on memory: bounds what one caller makes the server keep, whatever it is. What the server does by itself is free. */
export class Allowance {
  private began = 0
  private readonly taken = new Map<string, number>()

  /** Throws a `Refusal` where a change is too much: its transaction is taken back. */
  take(before: object | undefined, after: object | undefined) {
    const caller = callers.getStore()
    if (!caller || !after) return
    const size = JSON.stringify(after).length - (before ? JSON.stringify(before).length : -upkeep)
    if (size <= 0) return
    if (Date.now() - this.began > hour) {
      this.began = Date.now()
      this.taken.clear()
    }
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
