/*
 * Carries an order through its steps: accepting, delivery by other means, receiving, choosing
 * photos, album rules and search. Requests that change something look up the order for the one
 * side that may act, while those that read mostly admit both sides. Status changes go through
 * takeStep, which is told the status to start from, or through moveOrder after the handler has
 * checked the status itself. The chosen photos are a record of their own under the order's id,
 * written in one go with the move.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { isLonger } from '../../src/agreed/characters.ts'
import { longest, most } from '../../src/agreed/limits.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { longBody } from '../bodies.ts'
import { type Call, Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { moveOrder, takeStep } from '../orders/orderMoves.ts'
import { findOrder, findOrderIn, findOwnOrder } from '../orders/orderParties.ts'
import { choiceOf, picturesOfOrder } from '../orders/orderPhotos.ts'
import { gaveWay, showingUnedited } from '../orders/orderStatuses.ts'
import { orderImageRecord } from '../records/imageRecord.ts'
import { orderRecord } from '../records/orderRecord.ts'
import { flag } from '../records/values.ts'
import { newAlbumRules, type Order, type PhotoChoice, type Side } from '../tables/orders.ts'

/** What both sides do with an order between paying and rating, photos and refunds aside. */
export function orderStepsArea(server: LocalServer) {
  const { store, relations } = server
  const { accounts, choices, orderPhotos, albumRules } = store.tables

  server.on('POST', '/orders/camerist_receive_order/', 'user', (call) => {
    const status = call.text('status', 2)
    const order = findOwnOrder(server, call, 'photographer')
    const isAccepted = status === OrderStatus.toShoot
    if (!isAccepted && status !== OrderStatus.turnedDown) throw new Refusal(Answer.unfit, 'status 无效')
    // A refusal without a reason is stored with the reason 4; accepting stores no reason.
    const changes = isAccepted ? {} : { rejection: call.optionalText('reject_choose', 2) ?? '4' }
    takeStep(server, order, 'photographer', OrderStatus.toConfirm, status, changes)
  })

  // Registers a request that needs nothing but the order: it leads from one given status to
  // another, for one side, with the same changes each time.
  const step = (path: string, side: Side, from: OrderStatus, to: OrderStatus, changes?: Partial<Order>) =>
    server.on('POST', path, 'user', (call) => {
      takeStep(server, findOwnOrder(server, call, side), side, from, to, changes)
    })
  // These two steps lead around the upload of photos: from toDeliver to deliveredElsewhere by the
  // photographer, then to toRate by the customer.
  step('/orders/other_send_photo/', 'photographer', OrderStatus.toDeliver, OrderStatus.deliveredElsewhere, {
    isDeliveredElsewhere: true,
  })
  step('/orders/other_confirm_refine/', 'customer', OrderStatus.deliveredElsewhere, OrderStatus.toRate)

  /** Accepts the photos, which pays the photographer. If the phone tells which photos it showed, they must be the present ones. */
  const receivePhotos = (call: Call) => {
    const order = findOwnOrder(server, call, 'customer')
    const shown = new Set(call.list('shown_photos', most.orderPhotos))
    const present = (['refined', 'clip'] as const).flatMap((kind) => picturesOfOrder(server, order, kind))
    // Equal sizes and every present photo among the shown ones mean equal sets. The size catches a
    // deleted photo, shown a and b but present a; the second part catches a replaced one, present
    // a and c.
    const isSeen = shown.size === present.length && present.every(({ url }) => shown.has(url))
    // The comparison applies only while the order waits to be received. In another status takeStep
    // decides, so a repeated confirmation is not answered with a complaint about changed photos.
    if (order.status === OrderStatus.toReceive && call.params.shown_photos !== undefined && !isSeen)
      throw new Refusal(Answer.outdated, '摄影师刚刚更改了照片，请看过后重新确认')
    takeStep(server, order, 'customer', OrderStatus.toReceive, OrderStatus.toRate)
  }
  server.on('POST', '/orders/confirm_refine_signal/', 'user', receivePhotos, longBody)

  const choosePhotos = (call: Call) => {
    const { id, lastSteps } = findOwnOrder(server, call, 'customer')
    const photos = readChoice(call, 'choose_refine_list')
    if (photos.length === 0) throw new Refusal(Answer.unfit, '请至少选择一张照片')
    const before = JSON.stringify(choiceOf(server, { id }))
    // The same choice again, with toRefine as the customer's last step, is a retry and changes
    // nothing. This comes before the check of the status, since the order may have moved on
    // meanwhile. The texts are compared, so the same photos in another order count as a new
    // choice.
    if (before === JSON.stringify(photos) && lastSteps.customer === OrderStatus.toRefine) return
    const order = findOrderIn(server, call, 'customer', [OrderStatus.toChoose, OrderStatus.toRefine])
    const known = new Set(picturesOfOrder(server, order, 'unedited').map(({ url }) => url))
    // One deleted photo refuses the whole choice, so that the customer does not lose it unnoticed.
    if (photos.some(({ url }) => !known.has(url)))
      throw new Refusal(Answer.outdated, '有照片已被摄影师删除，请重新确认')
    // The customer may have chosen on another phone meanwhile.
    if (call.params.shown_choice !== undefined && before !== JSON.stringify(readChoice(call, 'shown_choice')))
      throw new Refusal(Answer.outdated, '您在其他手机上重新选过照片，请重新确认')
    // Choice and status are written together, so that no order is in toRefine with the choice of
    // before.
    store.inOneGo(() => {
      choices.put({ orderId: id, photos })
      moveOrder(server, id, OrderStatus.toRefine, 'customer')
    })
  }
  server.on('POST', '/orders/customer_choose_refine/', 'user', choosePhotos, longBody)

  server.on('GET', '/orders/get_to_be_refines/', 'user', (call) => {
    const { order } = findOrder(server, call)
    if (!showingUnedited.includes(order.status)) return []
    // A chosen photo that is no longer in the table is left out of the answer.
    return choiceOf(server, order).flatMap(({ url, requirement }) => {
      const picture = orderPhotos.get(url)?.picture
      return picture ? [{ ...orderImageRecord(picture), requirement }] : []
    })
  })

  /** Takes a photo out of the choice, but never the last one. */
  server.on('DELETE', '/orders/get_to_be_refines/', 'user', (call) => {
    const order = findOrderIn(server, call, 'customer', [OrderStatus.toRefine])
    const before = choiceOf(server, order)
    const photos = before.filter(({ url }) => url !== call.text('img_url'))
    // Equal lengths mean that the photo was not in the choice, as after a repeated deletion. This
    // has to come before the check for an empty choice, or a choice that was empty already would
    // be refused.
    if (photos.length === before.length) return
    if (photos.length === 0) throw new Refusal(Answer.notAllowed, '请至少选择一张照片')
    store.inOneGo(() => {
      choices.put({ orderId: order.id, photos })
      moveOrder(server, order.id, OrderStatus.toRefine, 'customer')
    })
  })

  // An order without stored rules reads as having the new ones; a record is written when the
  // customer first changes a rule.
  const rulesOf = (orderId: string) => albumRules.get(orderId) ?? newAlbumRules(orderId)
  // The position is the allow_type of the request: 0, 1 and 2. Reordering the names would make
  // phones switch the wrong rule. Other numbers find no name and are refused.
  const ruleNames = ['noCameristShare', 'onlyFriends', 'noShare'] as const

  server.on('GET', '/orders/album_allow/', 'user', (call) => {
    const rules = rulesOf(findOrder(server, call).order.id)
    return {
      allow_camerist_share: flag(rules.noCameristShare),
      only_my_friend: flag(rules.onlyFriends),
      no_share: flag(rules.noShare),
    }
  })

  server.on('POST', '/orders/album_allow/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'customer')
    const name = ruleNames[call.number('allow_type')]
    if (!name) throw new Refusal(Answer.unfit, 'allow_type 无效')
    server.lateRequests.refuse(call, `album ${order.id} ${name}`)
    const rules = rulesOf(order.id)
    albumRules.put({ ...rules, [name]: call.flag('allow_choose') })
  })

  server.on('GET', '/orders/order_search/', 'user', (call) => {
    const name = (call.optionalText('order_id_key_words', Number.POSITIVE_INFINITY) ?? '').trim().toLowerCase()
    // A number copied from an order's card comes with blanks and 订单编号：.
    const number = name.replace(/订单编?号|[^\p{L}\d]/gu, '')
    // Digits alone do not make a number search: 用户1000 keeps its letters, so it matches no order
    // number made of digits, while 订单编号：1234 is reduced to 1234. Both checks for an empty text are
    // needed, because every text includes the empty one.
    const isNamed = ({ id, customer }: Order) =>
      (number !== '' && id.includes(number)) ||
      (name !== '' && accounts.get(customer)?.nickname.toLowerCase().includes(name))
    // Customers who compare times leave many unpaid orders, which the photographer's lists do not show either.
    const isMeant = (order: Order) => !gaveWay(order) && isNamed(order)
    const found = relations.ordersAsPhotographer(call.me.username).filter(isMeant)
    // Ids are compared as texts, the greater first. The filter has made a new array, so sorting in
    // place leaves the source list alone.
    found.sort((one, other) => other.id.localeCompare(one.id))
    return found.map((order) => orderRecord(server, order, 'photographer', { isListed: true }))
  })
}

/** Each photo once, with the customer's note for the retouching. */
function readChoice(call: Call, key: string): PhotoChoice['photos'] {
  // Anything but a list counts as no photos, and a list that is too long is cut without a refusal.
  const given = call.params[key]
  // A map keeps the place where a photo first appeared but the wish given last: a with x, then b,
  // then a with y gives a with y, then b. choosePhotos compares such lists as text, so this order
  // matters.
  const wishes = new Map<string, string>()
  for (const entry of Array.isArray(given) ? given.slice(0, most.orderPhotos) : []) {
    // An entry of null becomes an empty object, so it is refused for its url and does not make the
    // destructuring fail.
    const { url, requirement } = (entry ?? {}) as Record<string, unknown>
    if (typeof url !== 'string' || url === '') throw new Refusal(Answer.unfit, `${key} 无效`)
    const wish = typeof requirement === 'string' ? requirement : ''
    if (isLonger(wish, longest.wish)) throw new Refusal(Answer.unfit, `精修意见不超过 ${longest.wish} 字`)
    wishes.set(url, wish)
  }
  return [...wishes].map(([url, requirement]) => ({ url, requirement }))
}
