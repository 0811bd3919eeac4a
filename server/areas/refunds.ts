import { Answer } from '../../src/agreed/answers.ts'
import { longest, most } from '../../src/agreed/limits.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { isRefundReason, refundReasons } from '../../src/agreed/refundReasons.ts'
import { type Call, Refusal } from '../call.ts'
import { timeText } from '../clock.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { priceText } from '../money/moneyTexts.ts'
import { deadlineOf } from '../orders/deadlineOf.ts'
import { meansRule } from '../orders/meansRule.ts'
import { nextByClock, nextKeys } from '../orders/nextByClock.ts'
import { takeStep } from '../orders/orderMoves.ts'
import { findOrder, findOrderIn, findOwnOrder } from '../orders/orderParties.ts'
import { arrivedPhotos } from '../orders/orderPhotos.ts'
import { cancelRuleNow, refundFor } from '../orders/orderPrice.ts'
import type { Order, OrderPhoto } from '../tables/orders.ts'

/** The customer's steps that may come with proofs. */
const provenSteps = {
  refundProof: { from: OrderStatus.toShoot, to: OrderStatus.refundAsked },
  appealProof: { from: OrderStatus.refundRefused, to: OrderStatus.appealed },
}
type ProofKind = keyof typeof provenSteps

/** Twice what a form takes: a user who fills it in again may choose other pictures. */
const mostHeld = 2 * most.pictures

/** Calling off a paid shoot: asked for by the customer, decided by the photographer, and by the platform in the end. */
export function refundsArea(server: LocalServer) {
  const { store, uploads, clock } = server
  const { orderPhotos } = store.tables

  /** Proofs that belong to no request yet. */
  const newProofs = (orderId: string, kind: ProofKind) =>
    arrivedPhotos(server, orderId, kind).filter(({ task }) => task === undefined)

  const takeProof = (path: string, kind: ProofKind) =>
    server.on('POST', path, 'user', (call) =>
      uploads.take(call, 'image', () => {
        const order = findOrderIn(server, call, 'customer', [provenSteps[kind].from])
        const held = newProofs(order.id, kind).map(({ picture }) => picture)
        return {
          held,
          add(picture) {
            // Drop the oldest: forms that were never sent have left them, and must not block a new one.
            const tooMany = held.slice(0, Math.max(0, held.length + 1 - mostHeld))
            store.inOneGo(() => {
              orderPhotos.put({ orderId: order.id, kind, picture })
              for (const { url } of tooMany) orderPhotos.remove(url)
              discard(server, tooMany)
            })
          },
        }
      }),
    )
  takeProof('/orders/refunding_order_imgs/', 'refundProof')
  takeProof('/orders/appeal_img/', 'appealProof')

  /** The proofs of a request. Older apps do not name them, and mean those that came last. */
  const proofsOf = (call: Call, orderId: string, kind: ProofKind) => {
    if (call.params.imgs === undefined) return newProofs(orderId, kind).slice(-most.pictures)
    const named = call.list('imgs', most.pictures)
    const arrived = arrivedPhotos(server, orderId, kind)
    if (named.some((url) => !arrived.some(({ picture }) => picture.url === url)))
      throw new Refusal(Answer.outdated, '图片已失效，请重新提交')
    return newProofs(orderId, kind).filter(({ picture }) => named.includes(picture.url))
  }

  /** The customer's step, with its proofs. Others are deleted: the customer has taken them out of the form again. */
  const takeProvenStep = (order: Order, kind: ProofKind, proofs: OrderPhoto[], changes: Partial<Order>) =>
    store.inOneGo(() => {
      const { from, to } = provenSteps[kind]
      const task = `${kind} ${clock.now()}`
      const completeUploads = [...(order.completeUploads ?? []), task]
      const others = newProofs(order.id, kind).filter((proof) => !proofs.includes(proof))
      if (!takeStep(server, order, 'customer', from, to, { ...changes, completeUploads })) return
      for (const proof of proofs) orderPhotos.put({ ...proof, task })
      for (const { picture } of others) orderPhotos.remove(picture.url)
      discard(
        server,
        others.map(({ picture }) => picture),
      )
    })

  /** What a cancellation would bring back now. */
  server.on('GET', '/orders/refunding_order/', 'user', (call) => {
    const order = findOrderIn(server, call, 'customer', [OrderStatus.toShoot])
    const choice = call.optionalText('refund_choose', 1)
    const rule = cancelRuleNow(order, clock.now(), choice && isRefundReason(choice) ? choice : undefined)
    return { total_price: priceText(order.total), refund_policy: rule.text }
  })

  server.on('POST', '/orders/refunding_order/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'customer')
    const choice = call.text('refund_choose', 1)
    if (!isRefundReason(choice)) throw new Refusal(Answer.unfit, 'refund_choose 无效')
    const otherReason = call.optionalText('refund_other_reason', longest.cancelReason) ?? ''
    const proofs = proofsOf(call, order.id, 'refundProof')
    if (order.status === OrderStatus.toShoot) {
      const { proof, isInWords } = refundReasons[choice]
      if (proof && proofs.length === 0) throw new Refusal(Answer.unfit, '请上传证明图片')
      if (isInWords && !otherReason) throw new Refusal(Answer.unfit, '请填写取消原因')
    }
    const now = clock.now()
    const rule = cancelRuleNow(order, now, choice)
    const shown = call.optionalText('refund_rule') ?? call.optionalText('refund_clause') ?? rule.name
    // A deadline of the rules may have passed while the customer read them.
    if (order.status === OrderStatus.toShoot && !meansRule(shown, rule))
      throw new Refusal(Answer.outdated, '退款规则已变更，请重新确认')
    const refund = { askedAt: now, choice, otherReason, ...refundFor(order, choice, now) }
    takeProvenStep(order, 'refundProof', proofs, { refund })
  })

  server.on('GET', '/orders/refunding_status/', 'user', (call) => {
    const { order } = findOrder(server, call)
    const { refund, status } = order
    if (!refund) throw new Refusal(Answer.gone, '没有退款申请')
    return {
      status,
      refund_tm: timeText(refund.askedAt),
      refund_price: priceText(refund.amount),
      refund_choose: refund.choice,
      refund_reason: refundReasons[refund.choice].text,
      refund_other_reason: refund.otherReason,
      refund_policy: refund.clause,
      refund_cause: refund.cause ?? '',
      ...nextKeys(deadlineOf(server, order)),
    }
  })

  server.on('POST', '/orders/refunded_order/', 'user', (call) => {
    const status = call.text('status', 2)
    if (status !== OrderStatus.paidBack && status !== OrderStatus.refundRefused)
      throw new Refusal(Answer.unfit, 'status 无效')
    const order = findOwnOrder(server, call, 'photographer')
    takeStep(server, order, 'photographer', OrderStatus.refundAsked, status)
  })

  server.on('POST', '/orders/appeal/', 'user', (call) => {
    const text = call.typedText('appeal_text', longest.statement)
    const mobile = call.optionalText('appeal_mobile', longest.appealContact) ?? ''
    const order = findOwnOrder(server, call, 'customer')
    const refund = order.refund && { ...order.refund, decideBy: nextByClock(order)?.at }
    takeProvenStep(order, 'appealProof', proofsOf(call, order.id, 'appealProof'), { appeal: { text, mobile }, refund })
  })
}
