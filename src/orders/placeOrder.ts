import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { sendStep } from '@/ui/dialogs/sendStep'
import { type BookedWish, OrderApi } from './OrderApi'

/**
 * Books a shoot and opens its payment, which leads back to `home`. Failures have been shown to the user. After `outdated`, the caller
 * should show the present offer.
 */
export async function placeOrder(wish: BookedWish, home: RouteName): Promise<'booked' | 'outdated' | 'failed'> {
  const { ok, ret } = await sendStep({
    send: () => OrderApi.generateOrder(wish),
    goOn: ({ body }) => navigator.push(RouteTable.orderPaymentDetail, { order_id: String(body.order_id), home }),
  })
  if (ok) return 'booked'
  return ret === Answer.outdated ? 'outdated' : 'failed'
}
