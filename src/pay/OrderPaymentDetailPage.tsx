import { useRef } from 'react'
import { booked, OrderStatus } from '@/agreed/OrderStatus'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useBlocListener, useBlocState, useOwned } from '@/core/bloc/useBloc'
import { OrderCardEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useIgnoredBack } from '@/ui/visual/useIgnoredBack'
import { OrderPaymentView } from './OrderPaymentView'
import { payForOrder, showPaid } from './payForOrder'
import { usePendingPayment } from './usePendingPayment'

interface OrderPaymentDetailPageProps {
  order_id: string
  /** The page on which the order was made: it opens again after the payment. */
  home: RouteName
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/orderPaymentDetail': OrderPaymentDetailPageProps
  }
}

/** Some servers do not send the status: then the order waits for its payment, like each new one. */
const fetchOrder = async (order_id: string): Promise<OrderDetail | undefined> => {
  const order = await OrderApi.fetchOrderToPay(order_id)
  return order && Object.assign(order, { order_id, status: order.status ?? OrderStatus.toPay })
}

/** The page of an order that has just been booked, where it is paid. */
export function OrderPaymentDetailPage({ order_id, home }: OrderPaymentDetailPageProps) {
  const bloc = useOwned(() => new RecordBloc(fetchOrder))
  const reload = () => bloc.load(order_id)
  /** The user has tried to pay, and the payment may still arrive. */
  const hasTried = useRef(false)
  const isHere = rememberPlace(usePageKey())
  useBlocState(bloc)
  usePendingPayment(bloc.data, reload)
  useIgnoredBack()

  useEvent(OrderCardEvent, ({ orderId = order_id, status }) => {
    const { status: shown = OrderStatus.toPay } = bloc.data ?? {}
    if (orderId === order_id && status !== shown) reload()
  })
  useBlocListener(bloc, () => {
    const { data: order } = bloc
    if (!hasTried.current || !order || !booked.includes(order.status ?? '')) return
    hasTried.current = false
    showPaid(order, home, isHere)
  })

  const pay = async (order: OrderDetail) => {
    const outcome = await payForOrder(order, home)
    if (outcome === 'left') return
    hasTried.current = outcome !== 'paid'
    if (outcome === 'failed' && isHere()) {
      const result = await navigator.push(RouteTable.paymentFailure, { home, order })
      if (result === 'paid') return showPaid(order, home, isHere)
    }
    reload()
  }

  return (
    <RecordPage
      bloc={bloc}
      loadKey={order_id}
      buildTopBar={() => <CommonAppBar title="订单支付详情" />}
      buildContent={(order) => <OrderPaymentView order={order} onPay={pay} />}
    />
  )
}
