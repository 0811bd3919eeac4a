import { codesIn } from '@/agreed/codes'
import { type EachStatus, OrderStatus } from '@/agreed/OrderStatus'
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
  toPay: '待付款',
  toConfirm: '待确认',
  turnedDown: undefined,
  toShoot: '待拍摄',
  toDeliver: undefined,
  toChoose: undefined,
  toRefine: undefined,
  toReceive: undefined,
  deliveredElsewhere: '待收片',
  toRate: '待评价',
  ratedByCustomer: '待评价',
  ratedByPhotographer: '已完成',
  ratedByBoth: '已完成',
  calledOff: '已取消',
  refundAsked: '退款项',
  paidBack: '退款项',
  refundRefused: '退款项',
  appealed: '退款项',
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
          <CameristOrderListTab key={title} statuses={codesIn(OrderStatus, tabOf, (tab) => tab === title)} />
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
