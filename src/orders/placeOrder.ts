import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { type BookedWish, OrderApi } from './OrderApi'

/**
 * Books a shoot and goes on to its payment, which leads back to `home`. Whatever else happens has been told; `outdated`: he should
 * be shown what there is now.
 */
export async function placeOrder(wish: BookedWish, home: RouteName): Promise<'booked' | 'outdated' | 'failed'> {
  const isHere = rememberPlace()
  LoadingDialog.show({ staysOnBack: true })
  const response = await OrderApi.generateOrder(wish)
  LoadingDialog.hide()
  const { order_id } = response.body
  if (!response.ok || typeof order_id !== 'string') {
    showToast(response.reason || '请求失败')
    return response.ret === Answer.outdated ? 'outdated' : 'failed'
  }
  if (isHere()) navigator.push(RouteTable.orderPaymentDetail, { order_id, home })
  return 'booked'
}
