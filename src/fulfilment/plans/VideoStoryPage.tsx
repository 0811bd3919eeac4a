/*
 * Shows a customer's orders as a grid of album cards, loaded through useOrderList with pulling up
 * for more switched off. A tap hands the order to openOrder together with fromAlbums, which tells
 * it that the tap came from here.
 */
import type { OrderDetail } from '@/models/OrderDetail'
import { RefinedAlbumCard } from '@/orders/CustomerPlanCard'
import { OrderApi } from '@/orders/OrderApi'
import { openOrder } from '@/orders/openOrder'
import { useDotOfList } from '@/orders/orderDots'
import { useOrderList } from '@/orders/useOrderList'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { QVScrollViewType, RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './VideoStoryPage.module.css'

/** A customer's albums: one for each order whose refined photos have been received. */
export function VideoStoryPage() {
  // The filter works on the fetched orders, so the list may be shorter than the server's answer.
  const bloc = useOrderList(OrderApi.fetchVideoStoryList, { keep: ({ hasAlbum }) => hasAlbum })
  useDotOfList('albums')
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="精修影集" />}
      pullUpEnabled={false}
      emptyText="您还没有精修影集哦~"
      className={styles.albums}
      scrollViewType={QVScrollViewType.grid}
      gridDelegate={{ columnGap: 14, rowGap: 0, ratio: 0.69 }}
      buildItem={(order: OrderDetail) => (
        <RefinedAlbumCard order={order} width={164.5} onTap={() => openOrder(order, { fromAlbums: true })} />
      )}
    />
  )
}
