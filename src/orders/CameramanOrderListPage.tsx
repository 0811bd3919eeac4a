import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { RoundUnderlineTabIndicator } from '@/ui/visual/RoundUnderlineTabIndicator'
import { useTabs } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import styles from './CameramanOrderListPage.module.css'
import { OrderApi } from './OrderApi'
import { OrderListCard } from './OrderListCard'
import { useOrderList } from './useOrderList'

/** Each by its name, and by the code that `OrderApi.fetchOrderList` takes. */
const orderStatusTabs = [
  ['全部', ''],
  ['待付款', '1'],
  ['待拍摄', '5'],
  ['待确认', '3'],
  ['待收片', '12'],
  ['退款项', '10000'],
  ['已完成', '16'],
  ['待评价', '13'],
  ['已取消', '20'],
] as const

/** All orders of a photographer, by their status. */
export function CameramanOrderListPage() {
  const tabs = useTabs()
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title="订单管理"
          bottom={
            <RoundUnderlineTabIndicator
              tabs={tabs}
              titles={orderStatusTabs.map(([title]) => title)}
              scrolls
              className={styles.tabs}
            />
          }
        />
      }
    >
      <TabPager tabs={tabs}>
        {orderStatusTabs.map(([title, code]) => (
          <CameristOrderListTab key={title} code={code} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

function CameristOrderListTab({ code }: { code: string }) {
  const bloc = useOrderList(() => OrderApi.fetchOrderList(code))
  return (
    <RefreshListPage
      bloc={bloc}
      pullUpEnabled={false}
      className={styles.orders}
      buildItem={(order: OrderDetail) => (
        <OrderListCard order={order} onTap={() => navigator.push(RouteTable.customerPlanDetailPage, { order })} />
      )}
    />
  )
}
