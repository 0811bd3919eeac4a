/*
 * Shows a photographer's orders in tabs, one for each entry of `orderTabs`. The key of an entry is
 * the tab's title, its value the statuses that the tab asks the server for. Tapping a card opens
 * the plan page with the order that is already loaded.
 */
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
import { OrderApi, orderTabs } from './OrderApi'
import { OrderListCard } from './OrderListCard'
import { useOrderList } from './useOrderList'

/**
 * Titles and pages both come from `orderTabs`, whose keys and values run in the same order; so a
 * title always stands above its own list.
 */
const titles = Object.keys(orderTabs)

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
        {Object.values(orderTabs).map((statuses) => (
          <CameristOrderListTab key={statuses} statuses={statuses} />
        ))}
      </TabPager>
    </PageScaffold>
  )
}

function CameristOrderListTab({ statuses }: { statuses: string }) {
  // Each tab has a list of its own, which loads only its `statuses`.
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
