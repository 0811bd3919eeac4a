/*
 * Puts the page of one order together. `useOrder` turns the order handed over by the opener into a
 * visit, whose order and side feed the parts of the page, while `orderActions` takes the visit as
 * a whole. The refs of the scrolling body and of the cover are created here, because the bar needs
 * both and other parts fill them.
 */
import { useRef } from 'react'
import { useIsSending } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import { useOrder } from '@/orders/useOrder'
import { usePendingPayment } from '@/pay/usePendingPayment'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { OrderDetailContent } from './OrderDetailContent'
import { OrderDetailBar, OrderDetailHeader } from './OrderDetailHeader'
import { orderActions } from './orderActions'

interface CustomerPlanDetailPageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/customerPlanDetailPage': CustomerPlanDetailPageProps
  }
}

/** The page of an order, for customer and photographer: its status, and what each can do about it. */
export function CustomerPlanDetailPage({ order: given }: CustomerPlanDetailPageProps) {
  const visit = useOrder(given)
  const { order, isCustomer } = visit
  usePendingPayment(order, visit.reload)
  // Publishing a review wins over an awaited payment: if both hold, the buttons are told 评价发布中.
  const isPublishing = useIsSending('evaluation', order.order_id)
  const body = useRef<HTMLElement>(null)
  const cover = useRef<HTMLElement>(null)
  return (
    <PageScaffold bar={<OrderDetailBar order={order} scroller={body} cover={cover} />} scrolls body={body}>
      <OrderDetailHeader ref={cover} order={order} />
      <OrderDetailContent
        order={order}
        isCustomer={isCustomer}
        pending={isPublishing ? '评价发布中' : order.isConfirming ? '等待支付' : undefined}
        actions={orderActions(visit)}
        scroller={body}
      />
    </PageScaffold>
  )
}
