import { rowOf } from '@/agreed/codes'
import { callingToAct, OrderStatus, receiving, statusesIn, takingUnedited } from '@/agreed/OrderStatus'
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

const evaluating = statusesIn('rating')

interface OrderCardOptions {
  /** For a card that calls for no step: opens the upload if the photographer's photos are due by now, else the order's main page. */
  leadsOn?: boolean
}

/**
 * Opens an order from a card, a notice or a push: the page of the step that it tells of, if that can still be taken, else the order's main
 * page. Tells whether a page has opened.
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
      if (order) openStep(order, leadsOn && !callingToAct.includes(step) ? dueUpload(order) : step)
      else showToast('进入订单失败')
    },
  )
  return isOpen
}

const dueUpload = ({ status }: OrderDetail) => (status === OrderStatus.toDeliver ? status : undefined)

const takesUnedited = ({ status = '', camerist_id }: OrderDetail) =>
  takingUnedited.includes(status) && camerist_id === ApiClient.currentUsername()

function openStep(order: OrderDetail, step = '') {
  const { status = '' } = order
  if (step === OrderStatus.toDeliver && takesUnedited(order)) return openPage(RouteTable.cameramanAddPhotoPage, order)
  const isDue = status === step || (receiving.includes(status) && receiving.includes(step))
  if (isDue && evaluating.includes(step)) return openEvaluation(order)
  // The step has been taken, or is over, since the card was sent.
  if (!isDue && callingToAct.includes(step)) showToast(movedOnText(step))
  openPage((isDue && rowOf(OrderStatus, stepPages, status)) || RouteTable.customerPlanDetailPage, order)
}

/** Does nothing if the page is open already: it reloads by itself. */
function openPage(page: RouteName, order: OrderDetail) {
  const top = navigator.pages.at(-1)
  const shown = top?.arguments.order as OrderDetail | undefined
  if (top?.name !== page || shown?.order_id !== order.order_id) navigator.push(page, { order })
}
