import type { LocalServer } from '../app.ts'
import { day } from '../clock.ts'
import { share } from '../money/fen.ts'
import { orderId } from '../orders/newOrder.ts'
import type { Moment, OrderPlan } from './playOrders.ts'

/** From the balances of photographers, in yuan. Without an end it still waits. */
const rows: { username: string; yuan: number; daysAgo: number; end?: 'paid' | 'refused' }[] = [
  { username: '100000201', yuan: 3000, daysAgo: 61, end: 'paid' },
  { username: '100000201', yuan: 1200, daysAgo: 34, end: 'refused' },
  { username: '100000201', yuan: 5000, daysAgo: 16, end: 'paid' },
  { username: '100000206', yuan: 500, daysAgo: 1.2 },
]

/** Of an order's price, in percent. */
const friendsReward = 3

/** Where people want their money, and what they have taken out. */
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

/** The first order of an invited friend rewards both of them. */
export function rewards({ store, ledger, withdrawals }: LocalServer, orders: readonly OrderPlan[]): Moment[] {
  const accounts = store.tables.accounts.all()
  return accounts.flatMap(({ username, invitedWith }) => {
    const inviter = invitedWith && accounts.find(({ customerCode }) => customerCode === invitedWith)
    const plan = orders.find(({ customer, status }) => customer === username && status === '16')
    if (!inviter || !plan) return []
    const happen = () => {
      const id = orderId(plan.number, plan.createdAt)
      const amount = share(store.tables.orders.get(id)?.total ?? 0, friendsReward)
      for (const winner of [username, inviter.username]) {
        ledger.move(`reward ${id} ${winner}`, 'platform', `reward ${winner}`, amount)
      }
      withdrawals.bind({ username: inviter.username, purse: 'reward', account: `2088${inviter.username}` })
    }
    return [{ at: plan.changedAt, happen }]
  })
}
