import type { PayMode } from '../../src/agreed/payModes.ts'

/**
 * Where money lies: a user's income or reward, what was paid for an order, a withdrawal on its way. `outside` is everybody's
 * money before and after.
 */
export type Purse = `${'balance' | 'reward' | 'order' | 'withdrawal'} ${string}` | 'platform' | 'outside'

/** Money that has gone from one purse to another. */
export interface Transfer {
  /** Why, like `income 202606151432070017`: nothing is booked twice for one reason. */
  reason: string
  from: Purse
  to: Purse
  /** Fen. */
  amount: number
  at: number
  /** What phones show as its number. */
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

/** Where a user wants his money. */
export interface PayoutAccount {
  username: string
  purse: 'balance' | 'reward'
  account: string
}

/** A payment that a provider was asked to take. */
export interface Trade {
  /** The order's number and a running one. */
  id: string
  orderId: string
  mode: PayMode
  /** Fen. */
  amount: number
  state: 'open' | 'paid' | 'closed'
}

/** Money that a provider was asked to send back. He pays each number once. */
export interface Repayment {
  num: string
  tradeId: string
  orderId: string
  /** Fen. */
  amount: number
  isConfirmed: boolean
}

/** What a provider's stand-in keeps. Nobody else reads it. */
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
