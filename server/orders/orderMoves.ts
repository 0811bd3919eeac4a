import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { Refusal } from '../call.ts'
import type { Chat } from '../chat/chat.ts'
import type { Order, Side } from '../tables/orders.ts'
import { announceOrder, sendOrderCard } from './orderCards.ts'
import { keepIncome, type MoneyParts, payBackAll, payBackPart } from './orderMoney.ts'
import { hasMovedOn } from './orderParties.ts'
import { undelivered } from './orderStatuses.ts'
import { refundOnBan } from './refundOnBan.ts'

/**
 * Who moves an order on: one of its sides, the clock at a deadline, the payment provider, or the staff when they ban one of its
 * sides.
 */
export type Mover = Side | 'clock' | 'provider' | 'staff'

/** What has to be at hand where an order moves. */
export type OrderParts = MoneyParts & { readonly chat: Chat }

/** Runs in the same transaction. What it returns is written with the order. */
type Besides = (server: OrderParts, order: Order) => Partial<Order> | undefined

interface Move {
  from: OrderStatus
  to: OrderStatus
  by: readonly Mover[]
  /**
   * Who gets the card. A tap on it opens the page of the new step, so it goes only to a side that can act there, or has to know of it.
   */
  tells: readonly Side[]
  besides?: Besides
}

const C = 'customer'
const P = 'photographer'
const sides = [C, P] as const
const clock = 'clock'
const provider = 'provider'
const staff = 'staff'

const { toPay, toConfirm, turnedDown, toShoot, calledOff } = OrderStatus
const { toDeliver, toChoose, toRefine, toReceive, deliveredElsewhere } = OrderStatus
const { toRate, ratedByCustomer, ratedByPhotographer, ratedByBoth } = OrderStatus
const { refundAsked, paidBack, refundRefused, appealed } = OrderStatus

const standsAgain: Besides = () => ({ refund: undefined })
const isSettled: Besides = ({ clock }) => ({ settledAt: clock.now() })

const payBackOnAppeal: Besides = (server, order) => {
  payBackPart(server, order)
  return order.refund && { refund: { ...order.refund, cause: 'appeal' } }
}

const payBackForBanned: Besides = (server, order) => {
  payBackAll(server, order)
  return { refund: refundOnBan(server, order, 'photographer') }
}

/** The state machine of an order. No other moves exist. */
const moves: Move[] = [
  // 待付款
  { from: toPay, to: toConfirm, by: [provider, clock], tells: [C, P] },
  { from: toPay, to: toShoot, by: [provider, clock], tells: [C, P], besides: isSettled },
  { from: toPay, to: calledOff, by: [clock, staff], tells: [C] },
  // The customer has chosen another time or package instead.
  { from: toPay, to: calledOff, by: [C], tells: [] },
  // 待确认
  { from: toConfirm, to: toShoot, by: [P], tells: [C, P], besides: isSettled },
  { from: toConfirm, to: turnedDown, by: [P], tells: [C], besides: payBackAll },
  { from: toConfirm, to: calledOff, by: [clock, staff], tells: [C, P], besides: payBackAll },
  { from: turnedDown, to: paidBack, by: [provider], tells: [C, P] },
  // 待拍摄
  { from: toShoot, to: toDeliver, by: [clock], tells: [P] },
  { from: toShoot, to: refundAsked, by: [C], tells: [P] },
  // 退款中
  { from: refundAsked, to: paidBack, by: [P, clock], tells: [C, P], besides: payBackPart },
  { from: refundAsked, to: refundRefused, by: [P], tells: [C] },
  { from: refundRefused, to: appealed, by: [C], tells: [C, P] },
  { from: refundRefused, to: paidBack, by: [clock], tells: [C, P], besides: payBackOnAppeal },
  { from: refundRefused, to: toShoot, by: [clock], tells: [C, P], besides: standsAgain },
  { from: appealed, to: paidBack, by: [clock], tells: [C, P], besides: payBackOnAppeal },
  { from: appealed, to: toShoot, by: [clock], tells: [C, P], besides: standsAgain },
  // 待发片 to 待确认
  { from: toDeliver, to: toChoose, by: [P], tells: [C] },
  { from: toDeliver, to: deliveredElsewhere, by: [P], tells: [C] },
  // Photos were added or deleted.
  { from: toChoose, to: toChoose, by: [P], tells: [C] },
  { from: toChoose, to: toRefine, by: [C], tells: [P] },
  { from: toRefine, to: toRefine, by: [C], tells: [P] },
  { from: toRefine, to: toReceive, by: [P], tells: [C] },
  { from: toReceive, to: toReceive, by: [P], tells: [C] },
  { from: toReceive, to: toRate, by: [C, clock], tells: [C, P], besides: keepIncome },
  // The photographer was banned.
  { from: toReceive, to: paidBack, by: [clock], tells: [C, P], besides: payBackForBanned },
  { from: deliveredElsewhere, to: toRate, by: [C, clock], tells: [C, P], besides: keepIncome },
  // 待评价
  { from: toRate, to: ratedByCustomer, by: [C], tells: [P] },
  { from: toRate, to: ratedByPhotographer, by: [P], tells: [C] },
  { from: ratedByCustomer, to: ratedByBoth, by: [P], tells: [C, P] },
  { from: ratedByPhotographer, to: ratedByBoth, by: [C], tells: [C, P] },
  // A side was banned, and will not come, send photos or choose among them.
  ...undelivered.map((from): Move => ({ from, to: paidBack, by: [staff], tells: [C, P], besides: payBackPart })),
  { from: toChoose, to: toRate, by: [staff], tells: [P], besides: keepIncome },
]

const findMove = (from: OrderStatus, to: OrderStatus, by: Mover) =>
  moves.find((move) => move.from === from && move.to === to && move.by.includes(by))

/** The side that took the step. A payment is reported by the provider, but made by the customer. */
function sideBehind(by: Mover, from: OrderStatus): Side | undefined {
  if (by === provider && from === toPay) return C
  return sides.find((side) => side === by)
}

/** The one place where a status is written: with its money, and the card to those concerned. */
export function moveOrder(
  server: OrderParts,
  id: string,
  to: OrderStatus,
  by: Mover,
  changes: Partial<Order> = {},
): Order {
  const { store, clock } = server
  const { orders } = store.tables
  return store.inOneGo(() => {
    const order = orders.get(id)
    const move = order && findMove(order.status, to, by)
    if (!move) throw new Refusal(Answer.notAllowed, '当前状态不可操作')
    const side = sideBehind(by, order.status)
    const lastSteps = side ? { ...order.lastSteps, [side]: to } : order.lastSteps
    const moved: Order = { ...order, ...changes, status: to, changedAt: clock.now(), lastSteps }
    const result = orders.put({ ...moved, ...move.besides?.(server, moved) })
    sendOrderCard(server, result, move.tells, side)
    // The others get no card, but may have the order open: also the side that took the step, on another phone.
    const others = sides.filter((side) => !move.tells.includes(side))
    announceOrder(server, result, others)
    return result
  })
}

/**
 * Takes a step for one side, and returns whether it was taken now. Idempotent: a retry after a lost answer, or a second tap, does
 * nothing and succeeds.
 */
export function takeStep(
  server: OrderParts,
  order: Order,
  side: Side,
  from: OrderStatus,
  to: OrderStatus,
  changes?: Partial<Order>,
): boolean {
  if (order.status !== from) {
    if (order.lastSteps[side] === to) return false
    throw hasMovedOn(order)
  }
  moveOrder(server, order.id, to, side, changes)
  return true
}
