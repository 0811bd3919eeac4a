import { orderSteps } from '@server/orders/orderStatuses'
import { expect, it } from 'vitest'
import { orderStatusLabel, orderStatusText } from './orderStatusText'

it('has words for every step that the server takes', () => {
  const statuses = Object.keys(orderSteps)
  const speechless = statuses.filter((status) => !orderStatusText(status) || !orderStatusLabel(status).text)
  expect(speechless).toEqual([])
})
