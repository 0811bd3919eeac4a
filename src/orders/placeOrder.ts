import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import type { ScheduleSlot } from '@/models/series/SeriesCard'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { OrderApi, type ShootWish } from './OrderApi'
import type { PaymentOrderType } from './OrderPaymentDetailBloc'

/** Books a shoot and goes on to its payment. Resolves with whether it is booked; a refusal has been told. */
export async function placeOrder(wish: ShootWish | ScheduleSlot, order_type: PaymentOrderType): Promise<boolean> {
  const isHere = rememberPlace()
  LoadingDialog.show({ staysOnBack: true })
  const response = await OrderApi.generateOrder(wish)
  LoadingDialog.hide()
  const { order_id } = response.body
  if (!response.ok || typeof order_id !== 'string') {
    showToast(response.reason || '请求失败')
    return false
  }
  if (isHere()) navigator.push(RouteTable.orderPaymentDetail, { order_id, order_type })
  return true
}
