import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import type { Order, OrderStatus, Side } from '../tables/orders.ts'
import { sendOrderCard } from './orderCards.ts'
import { keepIncome, payBackAll, payBackPart } from './orderMoney.ts'
import { undelivered } from './orderStatuses.ts'

/**
 * Who moves an order on: one of its sides, the passing of time, whoever takes the customer's money, or the staff when they ban its
 * photographer.
 */
export type Mover = Side | 'clock' | 'provider' | 'staff'

/** Done in the same transaction; what it answers is written with the order. */
type Besides = (server: LocalServer, order: Order) => Partial<Order> | undefined

interface Move {
  from: OrderStatus
  to: OrderStatus
  by: readonly Mover[]
  /** Who gets the card. It opens the page of that step for anybody, so it goes only to those who can do something there. */
  tells: readonly Side[]
  besides?: Besides
}

const C = 'customer'
const P = 'photographer'
const clock = 'clock'
const provider = 'provider'
const staff = 'staff'

const standsAgain: Besides = () => ({ refund: undefined })

/** All ways of an order. No other moves exist. */
const moves: Move[] = [
  // 待付款
  { from: '1', to: '3', by: [provider], tells: [C, P] },
  { from: '1', to: '5', by: [provider], tells: [C, P] },
  { from: '1', to: '20', by: [clock, staff], tells: [C] },
  // Another choice takes its place.
  { from: '1', to: '20', by: [C], tells: [] },
  // 待确认
  { from: '3', to: '5', by: [P], tells: [C, P] },
  { from: '3', to: '4', by: [P], tells: [C], besides: payBackAll },
  { from: '3', to: '20', by: [clock], tells: [C, P], besides: payBackAll },
  { from: '4', to: '32', by: [provider], tells: [C, P] },
  // 待拍摄
  { from: '5', to: '6', by: [clock], tells: [P] },
  { from: '5', to: '31', by: [C], tells: [P] },
  // 退款中
  { from: '31', to: '32', by: [P, clock], tells: [C, P], besides: payBackPart },
  { from: '31', to: '33', by: [P], tells: [C] },
  { from: '33', to: '34', by: [C], tells: [C, P] },
  { from: '33', to: '5', by: [clock], tells: [C, P], besides: standsAgain },
  { from: '34', to: '32', by: [clock], tells: [C, P], besides: payBackPart },
  { from: '34', to: '5', by: [clock], tells: [C, P], besides: standsAgain },
  // 待发片 to 待确认
  { from: '6', to: '8', by: [P], tells: [C] },
  { from: '6', to: '12', by: [P], tells: [C] },
  { from: '8', to: '10', by: [C], tells: [P] },
  { from: '10', to: '10', by: [C], tells: [P] },
  { from: '10', to: '11', by: [P], tells: [C] },
  { from: '11', to: '11', by: [P], tells: [C] },
  { from: '11', to: '13', by: [C, clock], tells: [C, P], besides: keepIncome },
  { from: '12', to: '13', by: [C, clock], tells: [C, P], besides: keepIncome },
  // 待评价
  { from: '13', to: '14', by: [C], tells: [P] },
  { from: '13', to: '15', by: [P], tells: [C] },
  { from: '14', to: '16', by: [P], tells: [C, P] },
  { from: '15', to: '16', by: [C], tells: [C, P] },
  // Nobody will come, or send photos.
  ...undelivered.map((from): Move => ({ from, to: '32', by: [staff], tells: [C], besides: payBackPart })),
]

const findMove = (from: OrderStatus, to: OrderStatus, by: Mover) =>
  moves.find((move) => move.from === from && move.to === to && move.by.includes(by))

/** The one place where a status is written: with its money, and the card to those concerned. */
export function moveOrder(
  server: LocalServer,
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
    if (!move) throw new Refusal('4001', '当前状态不可操作')
    const lastSteps = by === C || by === P ? { ...order.lastSteps, [by]: to } : order.lastSteps
    const moved: Order = { ...order, ...changes, status: to, changedAt: clock.now(), lastSteps }
    const result = orders.put({ ...moved, ...move.besides?.(server, moved) })
    sendOrderCard(server, result, move.tells)
    return result
  })
}

/**
 * The step that a side asks for. When it has taken that step already, its answer was lost or the tap was a double one: then
 * nothing happens, and nothing is wrong.
 */
export function takeStep(
  server: LocalServer,
  order: Order,
  side: Side,
  to: OrderStatus,
  changes?: Partial<Order>,
): Order {
  const wasTaken = !findMove(order.status, to, side) && order.lastSteps[side] === to
  return wasTaken ? order : moveOrder(server, order.id, to, side, changes)
}
