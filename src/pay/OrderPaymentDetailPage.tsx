import { booked, OrderStatus } from '@/agreed/OrderStatus'
import { LoadEvent } from '@/core/bloc/events'
import { DataState } from '@/core/bloc/states'
import { useBlocListener, useOwned } from '@/core/bloc/useBloc'
import { OrderCardEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { BlocPage } from '@/ui/visual/BlocPage'
import { useIgnoredBack } from '@/ui/visual/useIgnoredBack'
import { OrderPaymentDetailBloc } from './OrderPaymentDetailBloc'
import { OrderPaymentView } from './OrderPaymentView'
import { payForOrder, showPaid } from './payForOrder'
import { usePendingPayment } from './usePendingPayment'

interface OrderPaymentDetailPageProps {
  order_id: string
  /** Where the order was made: a payment leads back there. */
  home: RouteName
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/orderPaymentDetail': OrderPaymentDetailPageProps
  }
}

/** What has just been booked, and the way to pay for it. */
export function OrderPaymentDetailPage({ order_id, home }: OrderPaymentDetailPageProps) {
  const bloc = useOwned(() => new OrderPaymentDetailBloc())
  const reload = () => bloc.add(new LoadEvent({ key: order_id }))
  const [isWaiting, setWaiting] = usePendingPayment(order_id, reload)
  const isHere = rememberPlace(usePageKey())
  useIgnoredBack()

  useEvent(OrderCardEvent, ({ orderId = order_id, status }) => {
    const shown = bloc.state instanceof DataState ? bloc.state.data.status : OrderStatus.toPay
    if (orderId === order_id && status !== shown) reload()
  })
  useBlocListener(bloc, (state) => {
    if (!isWaiting || !(state instanceof DataState) || state.data.status === OrderStatus.toPay) return
    setWaiting(false)
    if (booked.includes(state.data.status)) showPaid(state.data, home, isHere)
  })

  const pay = async (order: OrderDetail) => {
    const outcome = await payForOrder(order, home)
    setWaiting(outcome === 'waiting')
    if (outcome === 'left') return
    if (outcome === 'failed' && isHere()) {
      const result = await navigator.push(RouteTable.paymentFailure, { home, order })
      if (result === 'paid') return showPaid(order, home, isHere)
      if (result !== 'payAgain') return
    }
    reload()
  }

  return (
    <BlocPage
      bloc={bloc}
      loadKey={order_id}
      buildTopBar={() => <CommonAppBar title="订单支付详情" />}
      buildContent={(state) => <OrderPaymentView order={(state as DataState).data} isWaiting={isWaiting} onPay={pay} />}
    />
  )
}
