import { useRef, useState } from 'react'
import { delivering, deliveryStages, statusesIn } from '@/agreed/OrderStatus'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { TabSwitchEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { orderTypes } from '@/media/upload/ImageUploadService'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { MainTab } from '@/models/mainTabs'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { openOrder } from '@/orders/openOrder'
import { partnerOf } from '@/orders/orderPeople'
import { ScheduleEntry } from '@/orders/schedule/ScheduleEntry'
import { TeamRoleSelector } from '@/orders/schedule/TeamRoleSelector'
import { useOrderList } from '@/orders/useOrderList'
import { chatWith } from '@/people/chatWith'
import { colors } from '@/ui/colors'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './RefinedAlbumManagePage.module.css'
import { StatusChipStrip } from './StatusChipStrip'

const chips = {
  upload: { label: '待发片', color: colors.blue },
  choice: { label: '选片中', color: colors.amber },
  refining: { label: '待精修', color: colors.green },
  receipt: { label: '待确认', color: colors.orange },
}

const steps = [
  { label: '全部', color: colors.main, statuses: delivering },
  ...deliveryStages.map((stage) => ({ ...chips[stage], statuses: statusesIn(stage) })),
]

const statusesOf = (step = 0): readonly string[] => steps[step]?.statuses ?? []
const isIn =
  (step?: number) =>
  ({ status = '' }: OrderDetail) =>
    statusesOf(step).includes(status)

/** 云选片: the photographer's orders whose photos are being delivered. */
export function RefinedAlbumManagePage() {
  /** Undefined until a chip is tapped: then all orders are shown. */
  const [step, setStep] = useState<number>()
  const latestStep = useRef(step)
  /**
   * The number of all orders, as of the last load of all steps. The list may be shorter: when a single step loads, an order that has moved
   * on to another one disappears until that loads, too.
   */
  const total = useRef(0)
  const bloc: PagedListBloc<OrderDetail> = useOrderList(async () => {
    // Each chip has a number, so the first load brings all steps, even if one of them was tapped meanwhile.
    const asked = bloc.loaded.length > 0 ? latestStep.current : undefined
    const orders = await OrderApi.fetchOrderList(statusesOf(asked).join())
    if (orders && !asked) total.current = orders.length
    // Orders of other steps stay as they were loaded last.
    return orders && [...orders, ...bloc.loaded.filter((order) => !isIn(asked)(order))]
  })
  const load = () => bloc.load()
  useEvent(TabSwitchEvent, ({ index, localType }) => {
    if (index === MainTab.orders && localType === '1') load()
  })
  const choose = (next: number) => {
    latestStep.current = next
    setStep(next)
    load()
  }
  return (
    <RefreshListPage
      bloc={bloc}
      pullUpEnabled={false}
      backgroundColor="var(--color-box)"
      header={(orders) => (
        <header className={styles.header}>
          <StatusChipStrip
            chips={steps.map((each, index) => ({
              ...each,
              count: index ? (orders?.filter(isIn(index)).length ?? 0) : total.current,
            }))}
            selected={step}
            onSelect={choose}
          />
          <div className={styles.storage}>
            我的存储空间 10G
            <DebouncedTapArea onTap={() => navigator.push(RouteTable.cameramanAlbumPage)}>
              精修相册管理
            </DebouncedTapArea>
          </div>
          <TransferStatusView queue={UploadImageTaskManager.instance} types={orderTypes} />
        </header>
      )}
      isShown={isIn(step)}
      choice={step}
      buildItem={(order) => (
        <TeamRoleSelector
          entry={new ScheduleEntry(order)}
          onAvatarTap={() => chatWith(partnerOf(order))}
          onTitleTap={() => navigator.push(RouteTable.customerPlanDetailPage, { order })}
          onStatusTap={() => openOrder(order)}
        />
      )}
    />
  )
}
