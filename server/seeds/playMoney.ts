import { day } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import type { Moment } from './playOrders.ts'

/** Withdrawals of photographers, in yuan. One without `end` still waits. */
const rows: { username: string; yuan: number; daysAgo: number; end?: 'paid' | 'refused' }[] = [
  { username: '100000201', yuan: 3000, daysAgo: 61, end: 'paid' },
  { username: '100000201', yuan: 1200, daysAgo: 34, end: 'refused' },
  { username: '100000201', yuan: 5000, daysAgo: 16, end: 'paid' },
  { username: '100000206', yuan: 500, daysAgo: 1.2 },
]

/** The payout accounts and withdrawals of photographers. */
export function withdrawals({ withdrawals }: LocalServer, now: number): Moment[] {
  return rows.flatMap(({ username, yuan, daysAgo, end }) => {
    const at = now - daysAgo * day
    const ask = () => {
      withdrawals.bind({ username, purse: 'balance', account: `2088${username}` })
      withdrawals.ask(username, 'balance', yuan * 100, () => {})
    }
    const decide = () => {
      const waiting = withdrawals.waitingOf(username)
      if (waiting) withdrawals.decide(waiting, end === 'paid')
    }
    return end
      ? [
          { at, happen: ask },
          { at: at + 0.8 * day, happen: decide },
        ]
      : [{ at, happen: ask }]
  })
}

/** A customer with a reward has named a payout account, and waits until the staff allow the withdrawal. */
export function rewardWithdrawals({ withdrawals, ledger }: LocalServer, now: number): Moment[] {
  const username = '100000303'
  const bind = () => withdrawals.bind({ username, purse: 'reward', account: `2088${username}` })
  const ask = () => withdrawals.ask(username, 'reward', ledger.holds(`reward ${username}`), () => {})
  return [
    { at: now - 40 * day, happen: bind },
    { at: now - 0.4 * day, happen: ask },
  ]
}
