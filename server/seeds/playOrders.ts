/*
 * Turns the plan of a demo order into moments: closures with a time, which write nothing until a
 * caller runs them. The order itself is worked out at once; its moments then book it, pay it,
 * confirm it and move it step by step, as far as the planned status asks. They share the stored
 * order row, so they have to run in order of time, and the returned list is not sorted. The longer
 * chains of steps are built from the shorter ones.
 */
import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { rowOf } from '../../src/agreed/codes.ts'
import { OrderStatus, type SomeStatuses } from '../../src/agreed/OrderStatus.ts'
import { payModes } from '../../src/agreed/payModes.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import { hour, minute } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { shootOf } from '../orders/freeTimes.ts'
import { newOrder } from '../orders/newOrder.ts'
import { sendOrderCard } from '../orders/orderCards.ts'
import { type Mover, moveOrder } from '../orders/orderMoves.ts'
import { refundFor } from '../orders/orderPrice.ts'
import { seriesFigures } from '../records/seriesFigures.ts'
import type { Order } from '../tables/orders.ts'
import type { Series } from '../tables/series.ts'

/** An order of the demo data: how far it has come, and when it came there. */
export interface OrderPlan {
  /** The order's id is made of this number and the time of booking. */
  number: number
  customer: string
  seriesId: string
  /**
   * Has to equal the num of a package in the series, or playOrder throws.
   */
  packageNum: number
  createdAt: number
  beginsAt: number
  status: OrderStatus
  /**
   * The time of the last step. An order planned as toDeliver takes the end of its shoot instead.
   */
  changedAt: number
  activity?: BookingSource
  sharer?: string
  /** The photos were handed over outside the app. */
  isDeliveredElsewhere?: boolean
}

/** Something that happened, to be played at its time. */
export interface Moment {
  at: number
  /**
   * May read rows that earlier moments have written, so it must not run before them.
   */
  happen: () => void
}

type Step = [to: OrderStatus, by: Mover]

const C = 'customer'
const P = 'photographer'

const { toPay, toConfirm, toShoot, calledOff } = OrderStatus
const { toDeliver, toChoose, toRefine, toReceive, deliveredElsewhere } = OrderStatus
const { toRate, ratedByCustomer, ratedByPhotographer, ratedByBoth } = OrderStatus
const { refundAsked, paidBack, refundRefused, appealed } = OrderStatus

/**
 * The lists below spread earlier ones, so a change here reaches the longer ways too: received runs
 * through toDeliver, toChoose, toRefine, toReceive and toRate.
 */
const shot: Step[] = [[toDeliver, 'clock']]
const elsewhere: Step[] = [...shot, [deliveredElsewhere, P]]
const receivedElsewhere: Step[] = [...elsewhere, [toRate, C]]
const sent: Step[] = [...shot, [toChoose, P]]
const chosen: Step[] = [...sent, [toRefine, C]]
const refined: Step[] = [...chosen, [toReceive, P]]
const received: Step[] = [...refined, [toRate, C]]
const rated: Step[] = [...received, [ratedByCustomer, C]]

/** The steps to each status, from a booking that is paid and confirmed. */
const ways: SomeStatuses<Step[]> = {
  toDeliver: shot,
  toChoose: sent,
  toRefine: chosen,
  toReceive: refined,
  deliveredElsewhere: elsewhere,
  toRate: received,
  ratedByCustomer: rated,
  ratedByPhotographer: [...received, [ratedByPhotographer, P]],
  ratedByBoth: [...rated, [ratedByBoth, P]],
  refundAsked: [[refundAsked, C]],
  paidBack: [
    [refundAsked, C],
    [paidBack, P],
  ],
  refundRefused: [
    [refundAsked, C],
    [refundRefused, P],
  ],
  appealed: [
    [refundAsked, C],
    [refundRefused, P],
    [appealed, C],
  ],
}

/** The past of an order, by the same steps that users take. */
export function playOrder(server: LocalServer, plan: OrderPlan): Moment[] {
  const { store, trades } = server
  const { orders, bookings, entries } = store.tables
  const { createdAt, status, changedAt } = plan
  const series = entries.get(plan.seriesId) as Series
  const item = series.form.packages.find(({ num }) => num === plan.packageNum)
  if (!item) throw new Error(`${plan.seriesId} has no package ${plan.packageNum}`)
  const shoot = shootOf(series.form, item, plan.beginsAt)
  const { customer, activity = BookingSource.none, sharer, number } = plan
  const wish = { customer, series, item, activity, sharer, ...shoot }
  // Made now rather than in book, because the later closures need the id and the total. The
  // package is also taken from the series as it stands at this call, before any moment has run.
  const made = newOrder({ ...wish, figures: seriesFigures(server, series) }, number, createdAt)
  const { id, total } = made.order
  // Fetches the row afresh, since made.order still shows the status at booking after the order has
  // moved on.
  const read = () => orders.get(id) as Order

  const book = () => {
    bookings.put(made.booking)
    sendOrderCard(server, orders.put(made.order), [C], C)
  }
  const pay = () => {
    // The amount and id are shared by both rows. The provider's row overrides the state with paid,
    // while the server's own row stays open until receive is called with the id.
    const trade = { id: `${id}-1`, mode: payModes.alipay, amount: total, state: 'open' } as const
    store.tables.providerTrades.put({ ...trade, subject: item.package_title, state: 'paid', repaid: {} })
    store.tables.trades.put({ ...trade, orderId: id })
    trades.receive(trade.id)
  }
  const confirm = () => {
    // An order that is not waiting for confirmation at this moment stays as it is.
    if (read().status === toConfirm) moveOrder(server, id, toShoot, P)
  }
  const step =
    ([to, by]: Step, at: number) =>
    () => {
      const choice = RefundReason.otherPlans
      // Worked out when the step runs, from the order as it is then, but passed on for refundAsked
      // alone: spreading false adds no field.
      const refund = { askedAt: at, choice, otherReason: '', ...refundFor(read(), choice, at) }
      moveOrder(server, id, to, by, {
        ...(to === refundAsked && { refund }),
        ...(to === deliveredElsewhere && { isDeliveredElsewhere: true }),
      })
      const isRating = by === P && (to === ratedByPhotographer || to === ratedByBoth)
      if (isRating) store.tables.cameristEvaluations.put({ orderId: id, stars: 5, text: praise(number), at })
    }

  const moments: Moment[] = [{ at: createdAt, happen: book }]
  if (status === toPay) return moments
  // An order called off here was never paid, so it gets a single step by the clock after its
  // booking.
  if (status === calledOff) return [...moments, { at: changedAt, happen: step([calledOff, 'clock'], changedAt) }]
  moments.push({ at: createdAt + minute, happen: pay })
  if (status === toConfirm) return moments
  moments.push({ at: createdAt + hour, happen: confirm })
  // Delivery outside the app takes precedence over the status and leads to toRate. A status
  // without a way, such as toShoot, gets no further steps.
  const steps = (plan.isDeliveredElsewhere ? receivedElsewhere : rowOf(OrderStatus, ways, status)) ?? []
  if (status === paidBack) moments.push({ at: changedAt + minute, happen: () => confirmRepayment(server, id) })
  // Refund requests are answered within a day.
  const first = steps[0]?.[0] === toDeliver ? shoot.endsAt : changedAt - (steps.length - 1) * 5 * hour
  // Steps are spread evenly from first to last. With toReceive and 72 hours between the end of the
  // shoot and changedAt, the four steps come after 0, 24, 48 and 72 hours. An appeal has three, at
  // 10 and 5 hours before changedAt and at changedAt.
  const last = steps.length === 1 && status === toDeliver ? first : changedAt
  return [
    ...moments,
    ...steps.map((one, index) => {
      // A single step is handled apart, because the fraction would be 0 / 0 and its time NaN.
      const at = steps.length === 1 ? last : first + ((last - first) * index) / (steps.length - 1)
      return { at, happen: step(one, at) }
    }),
  ]
}

const praises = [
  '很自在的客人，准时又好沟通，期待下次再拍。',
  '镜头前一点也不紧张，笑起来特别好看。',
  '提前做了功课，参考图发得很清楚，合作愉快。',
  '一家人都很配合，小朋友可爱极了。',
  '临时下雨也没有抱怨，反而拍出了惊喜。',
]

/**
 * Goes round the list, so order 7 gets index 7 % 5 = 2, the third text.
 */
const praise = (number: number) => praises[number % praises.length] as string

/** The provider has sent the money back long ago. */
function confirmRepayment({ store, clock }: LocalServer, orderId: string) {
  const { repayments, providerTrades } = store.tables
  const repayment = repayments.all().find((one) => one.orderId === orderId)
  const trade = repayment && providerTrades.get(repayment.tradeId)
  // Without a repayment for the order, or without its trade, nothing is written.
  if (!trade) return
  const { num, amount } = repayment
  providerTrades.put({ ...trade, repaid: { [num]: { amount, at: clock.now() } } })
  repayments.put({ ...repayment, isConfirmed: true })
}
