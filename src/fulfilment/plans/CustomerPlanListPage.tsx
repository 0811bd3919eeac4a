import { ended, underWay } from '@/agreed/OrderStatus'
import type { OrderDetail } from '@/models/OrderDetail'
import { CustomerPlanCard } from '@/orders/CustomerPlanCard'
import { OrderApi } from '@/orders/OrderApi'
import { openOrder } from '@/orders/openOrder'
import { useDotOfList } from '@/orders/orderDots'
import { useOrderList } from '@/orders/useOrderList'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { sendStep } from '@/ui/dialogs/sendStep'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './CustomerPlanListPage.module.css'

const groupOf = ({ status = '' }: OrderDetail) => (underWay.includes(status) ? 0 : ended.includes(status) ? 2 : 1)

/** Orders under way first, cancelled and refunded ones last. Within these groups the server's order is kept. */
const arrangePlans = (orders: OrderDetail[]) => orders.toSorted((one, other) => groupOf(one) - groupOf(other))

/** All orders of a customer. */
export function CustomerPlanListPage() {
  const bloc = useOrderList(OrderApi.fetchPlanList, { arrange: arrangePlans })
  useDotOfList('plan')
  const remove = async (order: OrderDetail) => {
    const { ok } = await sendStep({ send: () => OrderApi.deleteOrder(order.order_id ?? ''), failed: '请求失败' })
    if (ok) bloc.drop(order)
    // The server may have deleted it, and only the answer was lost.
    else bloc.load()
  }
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="我的预约" />}
      pullUpEnabled={false}
      emptyText="您还没有摄影计划哦~"
      className={styles.plans}
      buildItem={(order: OrderDetail) => (
        <CustomerPlanCard order={order} onTap={() => openOrder(order)} onDelete={() => remove(order)} />
      )}
    />
  )
}
