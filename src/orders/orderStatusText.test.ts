import { expect, it } from 'vitest'
import { OrderStatus } from '@/agreed/OrderStatus'
import { orderStatusLabel, orderStatusText } from './orderStatusText'

it('has words for every step that the server takes', () => {
  const speechless = Object.values(OrderStatus).filter(
    (status) => !orderStatusText(status) || !orderStatusLabel(status).text,
  )
  expect(speechless).toEqual([])
})
