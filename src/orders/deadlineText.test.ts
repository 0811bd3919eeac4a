/*
 * Holds the customer's and photographer's texts against the server's own timing: `nextByClock` and
 * `nextKeys` make the fields that `deadlineText` reads. A deadline changed on the server without
 * its text therefore fails here. Hand-written fields cover the cases around confirming the photos.
 */
import { day, hour } from '@server/clock'
import { nextByClock, nextKeys } from '@server/orders/nextByClock'
import type { Order, RefundWish } from '@server/tables/orders'
import { expect, it } from 'vitest'
import { codesIn, rowOf } from '@/agreed/codes'
import { OrderStatus } from '@/agreed/OrderStatus'
import { deadlineText, deadlineTexts } from './deadlineText'

const { toConfirm, refundAsked, refundRefused, appealed } = OrderStatus
/**
 * Months count from 0, so this is 2 May, 04:00 UTC, which is 12:00 in China, as the expected texts
 * tell it.
 */
const noon = Date.UTC(2026, 4, 2, 4)

it.each([
  [toConfirm, 30, 599, '摄影师05月03日 12时00分前未接单，订单将自动取消并全额退款'],
  [toConfirm, 5, 599, '摄影师05月02日 15时00分前未接单，订单将自动取消并全额退款'],
  [refundAsked, 5, 599, '摄影师05月02日 17时00分前未答复，将自动同意：订单取消，退款¥599'],
  [refundAsked, 5, 0, '摄影师05月02日 17时00分前未答复，将自动同意：订单取消，不予退款'],
  [refundRefused, 30, 599, '客户无需申诉：平台最迟于05月03日 12时00分按退款规则退款¥599，订单取消'],
  [refundRefused, 5, 0, '按退款规则不予退款，订单最迟于05月02日 12时00分恢复，拍摄照常进行'],
  [refundRefused, -1, 599, '客户05月03日 12时00分前未申诉，则不予退款，订单照常进行'],
  [appealed, -1, 599, '平台最迟于05月03日 12时00分按退款规则退款¥599，订单取消'],
  [appealed, 5, 0, '按退款规则不予退款，订单最迟于05月02日 12时00分恢复，拍摄照常进行'],
])('tells the deadline of status %s, %d hours before the shoot, with ¥%d to refund', (status, ahead, yuan, text) => {
  const refund = { askedAt: noon, amount: yuan * 100 } as RefundWish
  // An `ahead` of 5 begins the shoot at 17:00, and -1 means it began an hour ago and still runs,
  // as it ends two days after noon.
  const order = { status, changedAt: noon, beginsAt: noon + ahead * hour, endsAt: noon + 2 * day, refund } as Order
  expect(deadlineText({ status, refund_price: String(yuan), ...nextKeys(nextByClock(order)) })).toBe(text)
})

it('tells what happens if the customer does not confirm the photos, where the server sends it', () => {
  const few = { negative_numbers: '60', refinement_numbers: '9', unedited_count: 1, chosen_count: 1 }
  const next_tm = '2026-05-09 12:00:00'
  const textOf = (next: object) => deadlineText({ status: OrderStatus.toReceive, ...next })
  // The first falls back to the fixed text, as the timed one applies only to a coming refund. The
  // second has refund rules but no `next_tm`, and the third has neither.
  expect([
    textOf({ next_tm, next_status: OrderStatus.toRate }),
    textOf({ refund_rules: {}, ...few }),
    textOf({}),
  ]).toEqual(['7天内未确认将自动收片，款项付给摄影师', '精修不足9张，补齐或客户确认前不会自动收片', undefined])
  expect(textOf({ next_tm, next_status: OrderStatus.paidBack })).toMatch(
    /^摄影师账号已停用，客户05月09日 12时00分前未确认/,
  )
})

it.each(codesIn(OrderStatus, deadlineTexts))('names the deadline that the server keeps in %s', (status) => {
  // The shoot lies 30 days ahead, so that its start does not cut a deadline short. `payUntil` is
  // one day after 0, which is how the next line tells 24 hours from 7 days.
  const order = { status, changedAt: 0, payUntil: day, beginsAt: 30 * day } as Order
  expect(rowOf(OrderStatus, deadlineTexts, status)).toContain(nextByClock(order)?.at === day ? '24小时内' : '7天内')
})
