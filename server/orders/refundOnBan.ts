import { RefundReason } from '../../src/agreed/refundReasons.ts'
import type { Clock } from '../clock.ts'
import type { Order, RefundWish } from '../tables/orders.ts'
import { refundFor } from './orderPrice.ts'

const { photographersWish, changedMind } = RefundReason

/** By which rule the amount is found, and what both sides read. */
const reasons = {
  photographer: [photographersWish, '摄影师账号已停用'],
  customer: [changedMind, '客户账号已停用'],
} as const

/** What the customer gets back of an order that cannot go on, for one of its sides was banned. */
export function refundOnBan({ clock }: { clock: Clock }, order: Order, banned: keyof typeof reasons): RefundWish {
  const askedAt = clock.now()
  const [rule, otherReason] = reasons[banned]
  return { askedAt, choice: RefundReason.other, otherReason, cause: 'ban', ...refundFor(order, rule, askedAt) }
}
