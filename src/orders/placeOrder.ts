import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { type BookedWish, OrderApi } from './OrderApi'

/**
 * Books a shoot and goes on to its payment, which leads back to `home`. Resolves with whether it is booked; a refusal has been
 * told.
 */
export async function placeOrder(wish: BookedWish, home: RouteName): Promise<boolean> {
  const isHere = rememberPlace()
  LoadingDialog.show({ staysOnBack: true })
  const response = await OrderApi.generateOrder(wish)
  LoadingDialog.hide()
  const { order_id } = response.body
  if (!response.ok || typeof order_id !== 'string') {
    showToast(response.reason || '请求失败')
    return false
  }
  if (isHere()) navigator.push(RouteTable.orderPaymentDetail, { order_id, home })
  return true
}
