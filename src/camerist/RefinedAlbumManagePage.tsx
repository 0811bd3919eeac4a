import { chatWith } from '@/chat/conversation/chatWith'
import { LoadEvent } from '@/core/bloc/events'
import { TabSwitchEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { openOrder } from '@/orders/openOrder'
import { partnerOf } from '@/orders/orderPeople'
import { ScheduleEntry } from '@/orders/schedule/ScheduleEntry'
import { TeamRoleSelector } from '@/orders/schedule/TeamRoleSelector'
import { useOrderList } from '@/orders/useOrderList'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'

/** 云选片: a photographer's orders whose photos are on their way to the customer. */
export function RefinedAlbumManagePage() {
  const bloc = useOrderList(() => OrderApi.fetchCloudOrders('0'))
  useEvent(TabSwitchEvent, ({ index, localType }) => {
    if (index === 3 && localType === '1') bloc.add(new LoadEvent())
  })
  return (
    <RefreshListPage
      bloc={bloc}
      pullUpEnabled={false}
      backgroundColor="var(--color-box)"
      header={<TransferStatusView queue={UploadImageTaskManager.instance} types={['uploadRaw', 'uploadTruing']} />}
      buildItem={(order: OrderDetail) => (
        <TeamRoleSelector
          entry={new ScheduleEntry(order)}
          onAvatarTap={() => chatWith(partnerOf(order))}
          onTitleTap={() => openOrder(order)}
        />
      )}
    />
  )
}
