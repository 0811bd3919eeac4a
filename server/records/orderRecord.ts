import { crewFields } from '../../src/agreed/groupRoles.ts'
import { booked, OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { refundReasonCodes, refundReasons } from '../../src/agreed/refundReasons.ts'
import type { Groups } from '../chat/groups.ts'
import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { priceText } from '../money/moneyTexts.ts'
import type { Trades } from '../money/trades.ts'
import { deadlineOf } from '../orders/deadlineOf.ts'
import { customerScore, evaluationsFor } from '../orders/evaluationsFor.ts'
import { discountHolderFor } from '../orders/firstOrder.ts'
import { nextKeys } from '../orders/nextByClock.ts'
import { choiceOf, photosOf, picturesOfOrder } from '../orders/orderPhotos.ts'
import { cancelRuleNow } from '../orders/orderPrice.ts'
import { over, showingRefined } from '../orders/orderStatuses.ts'
import type { Order, Side } from '../tables/orders.ts'
import { imageRecord, orderImageRecord } from './imageRecord.ts'
import { photographerScore } from './userRecord.ts'
import { flag } from './values.ts'

/** The two sides have nothing to arrange, so the phone numbers are hidden: also after the refund of an order that was turned down. */
const areStrangers = ({ status, lastSteps }: Order) =>
  status === OrderStatus.toPay || status === OrderStatus.calledOff || lastSteps.photographer === OrderStatus.turnedDown

const other = { customer: 'photographer', photographer: 'customer' } as const

type RecordParts = Ground & { groups: Groups; trades: Trades }

/** An order as one of its sides sees it. In lists the first refined photo is enough. */
export function orderRecord(server: RecordParts, order: Order, side: Side, { isListed = false } = {}) {
  const { store } = server
  const { accounts, bookings } = store.tables
  const booking = bookings.get(order.id)
  const partner = accounts.get(order[other[side]])
  if (!booking) throw new Error(`Order ${order.id} has no booking`)
  const { form, item, cover, figures, basic, publishedAt } = booking
  const { packages, ...series } = form
  const { price_float_days, can_not_reserve_days, workdays, style, members, others, server_limit, limit, ...texts } =
    series
  const { num, ...bookedPackage } = item
  const { story, evaluation } = evaluationsFor(server, order, side)
  const isDelivered = side === 'photographer' || showingRefined.includes(order.status)
  const refined = isDelivered ? picturesOfOrder(server, order, 'refined') : []
  return {
    ...withoutEmpty({
      ...texts,
      ...bookedPackage,
      ...figures,
      order_id: order.id,
      status: order.status,
      create_time: timeText(order.createdAt),
      order_expires_time: String(Math.floor((order.payUntil - order.createdAt) / 1000)),
      ...nextKeys(deadlineOf(server, order)),
      consumer_id: order.customer,
      camerist_id: order.photographer,
      nickname: partner?.nickname ?? '',
      photo: partner?.photo ?? '',
      phone: areStrangers(order) ? '' : (partner?.mobile ?? ''),
      spu_id: order.seriesId,
      sku_id: String(num),
      begin_datetime: timeText(order.beginsAt),
      end_datetime: timeText(order.endsAt),
      basic_price: priceText(basic),
      total_price: priceText(order.total),
      activity_type: order.activity,
      // Privacy: a photographer must not see where else the customer books.
      discount_holder: side === 'customer' ? holderName(server, order) : '',
      pay_type: order.paidBy ?? '',
      package_num: String(packages.length),
      upload_tm: timeText(publishedAt),
      is_deleted: '0',
      upload_img_type: flag(order.isDeliveredElsewhere === true),
      story: story?.text ?? '',
      camerist_evaluation: evaluation?.text ?? '',
      ...refundKeys(server, order),
      ...crewKeys(server, order),
    }),
    score: side === 'customer' ? photographerScore(server, order.photographer) : customerScore(server, order.customer),
    ...{ style, members, others, server_limit, can_not_reserve_days, workdays, price_float_days, limit },
    refund_rules: order.status === OrderStatus.toShoot ? rulesNow(order, server.clock.now()) : {},
    imgs: cover.map(imageRecord),
    refine_imgs: refined.slice(0, isListed ? 1 : undefined).map(orderImageRecord),
    unedited_count: photosOf(server, order, 'unedited').length,
    chosen_count: choiceOf(server, order).length,
    refined_count: refined.length,
  }
}

function holderName(server: Ground, order: Order): string {
  const holder = discountHolderFor(server, order)
  return (holder && server.store.tables.accounts.get(holder.photographer)?.nickname) ?? ''
}

const withoutEmpty = (texts: Record<string, string>) =>
  Object.fromEntries(Object.entries(texts).filter(([, text]) => text !== ''))

/** For each reason, the cancellation rule that applies now. */
const rulesNow = (order: Order, now: number) =>
  Object.fromEntries(refundReasonCodes.map((reason) => [reason, cancelRuleNow(order, now, reason).name]))

function refundKeys({ clock, trades }: RecordParts, order: Order): Record<string, string> {
  const { refund } = order
  const isPaidBack = over.includes(order.status) && trades.hasPaidBack(order.id)
  const clause = refund?.clause ?? (booked.includes(order.status) ? cancelRuleNow(order, clock.now()).text : '')
  return {
    refund_clause: clause,
    refund_policy: clause,
    refund_price: refund ? priceText(refund.amount) : isPaidBack ? priceText(order.total) : '',
    ...(refund && {
      refund_tm: timeText(refund.askedAt),
      refund_choose: refund.choice,
      refund_reason: refundReasons[refund.choice].text,
      refund_other_reason: refund.otherReason,
    }),
  }
}

function crewKeys({ store, groups }: Ground & { groups: Groups }, order: Order): Record<string, string> {
  const group = groups.ofOrder(order.id)
  if (!group) return {}
  const holders = Object.entries(crewFields).flatMap(([role, key]) => {
    const username = group.roles[role]
    const nickname = username && store.tables.accounts.get(username)?.nickname
    return nickname ? [[key, username] as const, [`${key}_nickname`, nickname] as const] : []
  })
  return { group_id: group.id, ...Object.fromEntries(holders) }
}
