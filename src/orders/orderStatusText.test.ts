/*
 * Looks up each `OrderStatus` code in both functions, so that a failure lists the codes without
 * wording.
 */
import { expect, it } from 'vitest'
import { OrderStatus } from '@/agreed/OrderStatus'
import { orderStatusLabel, orderStatusText } from './orderStatusText'

it('has a text and a label for every status', () => {
  const speechless = Object.values(OrderStatus).filter(
    (status) => !orderStatusText(status) || !orderStatusLabel(status).text,
  )
  expect(speechless).toEqual([])
})
