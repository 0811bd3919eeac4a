import { rowOf } from '@/agreed/codes'
import { callingToAct, OrderStatus, receiving, type SomeStatuses, statusesIn } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { OrderApi } from './OrderApi'
import { openEvaluation } from './openEvaluation'
import { stepPages } from './openOrder'
import { movedOnText } from './orderStatusText'

/** Only the photographer hears of that step. All others have the order's own page. */
const pages: SomeStatuses<RouteName> = { ...stepPages, toDeliver: RouteTable.cameramanAddPhotoPage }
const evaluating = statusesIn('rating')

interface OrderCardOptions {
  /** A card that asks for nothing itself leads a photographer to the photos that he has to send by now. */
  leadsOn?: boolean
}

/**
 * What a card, a notice or a push about an order opens: the step that it tells of, as long as that can be taken. Tells whether
 * something has opened.
 */
export async function openOrderCard(
  order_id: string | undefined,
  step = '',
  { leadsOn = false }: OrderCardOptions = {},
): Promise<boolean> {
  let isOpen = false
  await openOnAnswer(
    `order ${order_id}`,
    () => OrderApi.fetchOrderDetail(order_id ?? ''),
    (order) => {
      isOpen = order !== undefined
      if (order) openStep(order, leadsOn && isToDeliver(order) && !callingToAct.includes(step) ? order.status : step)
      else showToast('进入订单失败')
    },
  )
  return isOpen
}

const isToDeliver = ({ status, camerist_id }: OrderDetail) =>
  status === OrderStatus.toDeliver && camerist_id === ApiClient.currentUsername()

function openStep(order: OrderDetail, step = '') {
  const { status = '' } = order
  const isDue = status === step || (receiving.includes(status) && receiving.includes(step))
  if (isDue && evaluating.includes(step)) return openEvaluation(order)
  // He comes too late.
  if (!isDue && callingToAct.includes(step)) showToast(movedOnText(step))
  openPage((isDue && rowOf(OrderStatus, pages, status)) || RouteTable.customerPlanDetailPage, order)
}

/** The page may be there already, and shows what is new by itself. */
function openPage(page: RouteName, order: OrderDetail) {
  const top = navigator.pages.at(-1)
  const shown = top?.arguments.order as OrderDetail | undefined
  if (top?.name !== page || shown?.order_id !== order.order_id) navigator.push(page, { order })
}
