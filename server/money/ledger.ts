import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Purse, Transfer } from '../tables/money.ts'

/** These may owe: all money comes from outside, and the platform pays rewards before it has earned them. */
const mayOwe = new Set<Purse>(['outside', 'platform'])

/**
 * Double-entry bookkeeping. Money only moves from one purse to another, so none appears or vanishes. What a purse holds is what came in
 * less what went out, and bills are read from the same records.
 */
export class Ledger {
  private readonly table
  private readonly into
  private readonly outOf

  constructor(private readonly server: Ground) {
    this.table = server.store.tables.transfers
    this.into = this.table.indexBy((transfer) => transfer.to)
    this.outOf = this.table.indexBy((transfer) => transfer.from)
  }

  /** Throws if the reason is booked already. Call it in the transaction of the step that it belongs to. */
  move(reason: string, from: Purse, to: Purse, amount: number) {
    if (amount === 0) return
    if (!Number.isSafeInteger(amount) || amount < 0) throw new Error(`${amount} fen cannot be moved`)
    if (this.isBooked(reason)) throw new Error(`Booked before: ${reason}`)
    if (!mayOwe.has(from) && this.holds(from) < amount) throw new Error(`${from} has less than ${amount} fen`)
    this.table.put({ reason, from, to, amount, at: this.server.clock.now(), num: this.nextNumber() })
  }

  isBooked(reason: string): boolean {
    return this.table.has(reason)
  }

  amountOf(reason: string): number {
    return this.table.get(reason)?.amount ?? 0
  }

  /** When the transfer with this reason was booked. */
  timeOf(reason: string): number | undefined {
    return this.table.get(reason)?.at
  }

  holds(purse: Purse): number {
    return sumOf(this.into(purse)) - sumOf(this.outOf(purse))
  }

  /** What has come into a purse, oldest first. */
  income(purse: Purse): readonly Transfer[] {
    return this.into(purse)
  }

  /** `2605282014090001`: the time, and digits that tell apart all that happens in one second, as after a long sleep. */
  nextNumber(): string {
    const { clock, ids } = this.server
    const time = timeText(clock.now()).replace(/\D/g, '').slice(2)
    return time + String(ids.nextNumber('bill') % 10_000).padStart(4, '0')
  }
}

const sumOf = (transfers: readonly Transfer[]) => transfers.reduce((sum, { amount }) => sum + amount, 0)
