import { type EachStatus, statusesWith } from '@/agreed/OrderStatus'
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

const titles = ['全部', '待付款', '待拍摄', '待确认', '待收片', '退款项', '已完成', '待评价', '已取消'] as const

/** Where an order stands besides 全部. Some stand nowhere else. */
const tabOf: EachStatus<(typeof titles)[number] | undefined> = {
  1: '待付款',
  3: '待确认',
  4: undefined,
  5: '待拍摄',
  6: undefined,
  8: undefined,
  10: undefined,
  11: undefined,
  12: '待收片',
  13: '待评价',
  14: '待评价',
  15: '已完成',
  16: '已完成',
  20: '已取消',
  31: '退款项',
  32: '退款项',
  33: '退款项',
  34: '退款项',
}

/** All orders of a photographer, by their status. */
export function CameramanOrderListPage() {
  const tabs = useTabs()
  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title="订单管理"
          bottom={<RoundUnderlineTabIndicator tabs={tabs} titles={titles} scrolls className={styles.tabs} />}
        />
      }
    >
      <TabPager tabs={tabs}>
        {titles.map((title) => (
          <CameristOrderListTab key={title} statuses={statusesWith(tabOf, title)} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

function CameristOrderListTab({ statuses }: { statuses: readonly string[] }) {
  const bloc = useOrderList(() => OrderApi.fetchOrderList(statuses))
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
