import type { PayMode } from '../../src/agreed/payModes.ts'

/**
 * An account in the ledger: a user's income or reward, what was paid for an order, a withdrawal on its way. `outside`: where payments come
 * from and payouts go to.
 */
export type Purse = `${'balance' | 'reward' | 'order' | 'withdrawal'} ${string}` | 'platform' | 'outside'

/** A booking in the ledger. */
export interface Transfer {
  /** The reason, like `income 202606151432070017`. It is the key, so nothing is booked twice. */
  reason: string
  from: Purse
  to: Purse
  /** Fen. */
  amount: number
  at: number
  /** The number that phones show. */
  num: string
}

export interface Withdrawal {
  num: string
  username: string
  purse: 'balance' | 'reward'
  /** Fen. */
  amount: number
  askedAt: number
  /** The Alipay account that gets it. */
  account: string
  state: 'waiting' | 'paid' | 'refused'
  tradeNo?: string
}

/** The account that a user has chosen for payouts. */
export interface PayoutAccount {
  username: string
  purse: 'balance' | 'reward'
  account: string
}

/** A payment that Alipay or WeChat was asked to take. */
export interface Trade {
  /** The order's number and a running one. */
  id: string
  orderId: string
  mode: PayMode
  /** Fen. */
  amount: number
  state: 'open' | 'paid' | 'closed'
  /** The provider had not confirmed the payment yet when it was asked: the confirmation is news to the customer. */
  isLate?: boolean
}

/** A repayment that Alipay or WeChat was asked to make. They pay each number once. */
export interface Repayment {
  num: string
  tradeId: string
  orderId: string
  /** Fen. */
  amount: number
  isConfirmed: boolean
}

/** A payment as the local replacement of Alipay or WeChat stores it. Nothing else reads it. */
export interface ProviderTrade {
  id: string
  mode: PayMode
  subject: string
  /** Fen. */
  amount: number
  state: 'open' | 'paid' | 'closed'
  /** Some payments are confirmed a little later. */
  confirmedAt?: number
  repaid: Record<string, { amount: number; at: number }>
}

/** A coupon. */
export interface Ticket {
  id: string
  username: string
  title: string
  expiresAt: number
  /** Address of the picture that shows it. */
  picture: string
}

/** A key that was made here at the first start. */
export interface Secret {
  name: string
  value: string
}

export const moneyTables = {
  transfers: (transfer: Transfer) => transfer.reason,
  withdrawals: (withdrawal: Withdrawal) => withdrawal.num,
  payoutAccounts: ({ username, purse }: PayoutAccount) => `${purse} ${username}`,
  trades: (trade: Trade) => trade.id,
  repayments: (repayment: Repayment) => repayment.num,
  providerTrades: (trade: ProviderTrade) => trade.id,
  tickets: (ticket: Ticket) => ticket.id,
  secrets: (secret: Secret) => secret.name,
}
