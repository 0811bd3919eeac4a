import { booked, ended } from '@/agreed/OrderStatus'
import { payModes } from '@/agreed/payModes'
import { remainingSeconds } from '@/core/DateUtil'
import { eventBus, OrderChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { within } from '@/core/within'
import { MainTab, setBadge } from '@/models/mainTabs'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { QVPaymentType, showPaymentMethodSheet } from './PaymentMethodSheet'
import { type CashierWord, PaymentService } from './PaymentService'

/** `left`: the user has closed the sheet. `refused`: the order cannot be paid now, or the request failed. */
type PaymentState = 'left' | 'paid' | 'failed' | 'refused'

interface Outcome {
  state: PaymentState
  /** Shown to the user. */
  text?: string
}

/** Milliseconds to wait for the order after a payment. On a bad network, the word of the payment app has to do. */
const patience = 10_000

const channels = {
  [QVPaymentType.ALIPay]: { mode: payModes.alipay, pay: PaymentService.payWithAlipay },
  [QVPaymentType.WX]: { mode: payModes.wechat, pay: PaymentService.payWithWechat },
  [QVPaymentType.Unionpay]: undefined,
}

/**
 * Pays for an order, from the choice of a method to the result. After a success it opens the page that says so, which leads
 * back to `home`. All payments have to use this.
 */
export async function payForOrder(order: OrderDetail, home: RouteName): Promise<PaymentState> {
  const { order_id = '', total_price = '' } = order
  const seconds = remainingSeconds(order.create_time, order.order_expires_time)
  const method = await showPaymentMethodSheet({ seconds, amount: total_price })
  if (method === undefined) return 'left'

  const isHere = rememberPlace()
  LoadingDialog.show()
  const { state, text } = await pay(order_id, method)
  LoadingDialog.hide()
  if (text) showToast(text)
  if (state === 'paid') showPaid(order, home, isHere)
  // Lists may still show the order as unpaid.
  if (state === 'refused') eventBus.fire(new OrderChangedEvent())
  return state
}

/** Call it when an order is paid: updates the lists, and opens the success page if the user is still here. */
export function showPaid(order: OrderDetail, home: RouteName, isHere: () => boolean) {
  eventBus.fire(new OrderChangedEvent())
  setBadge(MainTab.orders, 1)
  if (isHere()) navigator.push(RouteTable.paymentSuccess, { order, home })
}

async function pay(orderId: string, method: QVPaymentType): Promise<Outcome> {
  const channel = channels[method]
  if (!channel) return { state: 'refused', text: '请求失败' }
  const bill = await OrderApi.fetchThirdPayInfo(orderId, channel.mode)
  if (!bill.ok) return { state: 'refused', text: bill.reasonOr('请求失败') }
  return judge(orderId, await channel.pay(bill.data))
}

/**
 * The payment app does not know everything, so the order is asked, too. Customers may pay and not return from the app, or have paid
 * before. And the order may have been cancelled meanwhile: its time has ended, or another phone has booked the same hour.
 */
async function judge(orderId: string, { state, text }: CashierWord): Promise<Outcome> {
  const hasPaid = state === 'paid' || (state === 'unsure' && (await OrderApi.payOrder(orderId)).ok)
  const order = await within(patience, OrderApi.fetchOrderToPay(orderId)).catch(() => undefined)
  const { status = '', refund_price } = order ?? {}
  if (ended.includes(status)) {
    if (hasPaid || Number(refund_price) > 0) return { state: 'refused', text: '订单已取消，款项将原路退回' }
    return { state: 'refused', text: state === 'failed' ? text : '订单已取消，如已扣款将原路退回' }
  }
  return hasPaid || booked.includes(status) ? { state: 'paid' } : { state: 'failed', text }
}
