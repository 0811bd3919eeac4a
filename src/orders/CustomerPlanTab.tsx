/*
 * Shows a customer the order under way and the orders that have an album, both picked from one
 * server answer. `fetchPlan` splits the list, the bloc holds the resulting pair, and `RecordPage`
 * hands it to `PlanSections` to draw. Order news and a switch to this tab load the pair anew,
 * while an order changed elsewhere in the app is patched into the record on show. The dots beside
 * the two titles come from `orderDots`, outside the bloc, so they can change without a load.
 */
import { useRef } from 'react'
import { underWay } from '@/agreed/OrderStatus'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { OrderChangedEvent, TabSwitchEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { useOrderNews } from '@/core/orderNews'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { useSubject } from '@/core/useSubject'
import { MainTab } from '@/models/mainTabs'
import type { OrderDetail } from '@/models/OrderDetail'
import { AppImages } from '@/ui/AppImages'
import { DotBadgeText } from '@/ui/controls/DotBadgeText'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RecordPage } from '@/ui/visual/RecordPage'
import { WhenNear } from '@/ui/visual/WhenNear'
import { CustomerPlanCard, RefinedAlbumCard } from './CustomerPlanCard'
import styles from './CustomerPlanTab.module.css'
import { OrderApi } from './OrderApi'
import { openOrder } from './openOrder'
import { clearOrderDot, orderDots } from './orderDots'

interface CustomerPlan {
  /** The next shoot, or the one whose photos are awaited. */
  current?: OrderDetail
  /**
   * May hold `current` as well: the two are picked independently, so an order under way that
   * already has an album appears in both sections.
   */
  albums: OrderDetail[]
}

async function fetchPlan(): Promise<CustomerPlan | undefined> {
  const orders = await OrderApi.fetchPlan()
  // No answer stays undefined, so that the bloc can tell a failure from a customer without orders:
  // an empty list is truthy and gives a plan with no `current` and no albums. If several orders
  // are under way, the first in the server's order wins.
  return (
    orders && {
      current: orders.find(({ status = '' }) => underWay.includes(status)),
      albums: orders.filter(({ hasAlbum }) => hasAlbum),
    }
  )
}

/** A customer's fourth main tab: the next shoot, and the albums of earlier ones. */
export function CustomerPlanTab() {
  const bloc = useOwned(() => new RecordBloc(fetchPlan))
  const load = () => bloc.load()
  useOrderNews(load)
  useEvent(OrderChangedEvent, (step) => {
    const { data } = bloc
    // The new outer object makes the change visible to a comparison by reference. The order
    // objects in it stay the same, so an order that is also among the albums is not split into two
    // versions.
    if (data?.current && step.takeEffect(data.current)) bloc.show({ ...data })
  })
  // Switching to another tab loads nothing.
  useEvent(TabSwitchEvent, ({ index }) => index === MainTab.orders && load())
  return <RecordPage bloc={bloc} isPullable buildContent={(plan) => <PlanSections {...plan} />} />
}

function PlanSections({ current, albums }: CustomerPlan) {
  // The scroller for the `WhenNear` around each album card. It is null until the strip is mounted,
  // and while there are no albums.
  const strip = useRef<HTMLDivElement>(null)
  const dots = useSubject(orderDots, (lists) => lists)

  /** Opening a section clears its dot. */
  const open = (section: 'plan' | 'albums', push: () => void) => () => {
    // Runs at the tap, not while drawing, because `open` returns this handler.
    clearOrderDot(section)
    push()
  }
  const openAlbums = () => {
    // Without albums there is no page to open, but a tap on the title still clears the dot, since
    // `open` does that first.
    if (albums.length > 0) navigator.push(RouteTable.videoStoryPage)
  }
  return (
    <>
      <div className={styles.top}>
        <img className={styles.banner} src={AppImages.orderDiscounts} alt="首单9折特惠" />
      </div>
      <SectionHeader
        title="我的预约"
        hasNews={dots.includes('plan')}
        onTap={open('plan', () => navigator.push(RouteTable.customerPlanListPage))}
      />
      {current ? (
        <CustomerPlanCard order={current} onTap={open('plan', () => openOrder(current))} />
      ) : (
        <p className={styles.none}>您还没有摄影计划，马上开始一段摄影之旅吧！</p>
      )}
      <SectionHeader title="精修影集" hasNews={dots.includes('albums')} onTap={open('albums', openAlbums)} />
      {albums.length > 0 ? (
        <div ref={strip} className={styles.albums}>
          {albums.map((order) => (
            <WhenNear key={order.order_id} scroller={strip} className={styles.album}>
              <RefinedAlbumCard
                order={order}
                width={156}
                onTap={open('albums', () => openOrder(order, { fromAlbums: true }))}
              />
            </WhenNear>
          ))}
        </div>
      ) : (
        <p className={styles.none}>您还没有精修影集，马上开始一段摄影之旅吧！</p>
      )}
    </>
  )
}

interface SectionHeaderProps {
  title: string
  hasNews: boolean
  onTap: () => void
}

const SectionHeader = ({ title, hasNews, onTap }: SectionHeaderProps) => (
  <DebouncedTapArea className={styles.section} onTap={onTap}>
    <DotBadgeText hasDot={hasNews}>{title}</DotBadgeText>
    <img src={AppImages.rightArrow} alt="" />
  </DebouncedTapArea>
)
