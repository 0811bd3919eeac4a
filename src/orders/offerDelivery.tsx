import { OrderStatus } from '@/agreed/OrderStatus'
import { eventBus, OrderChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { findUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import { sendStep } from '@/ui/dialogs/sendStep'
import { Text } from '@/ui/Text'
import { OrderApi } from './OrderApi'
import styles from './offerDelivery.module.css'

const warning = (
  <Text size={17} align="center" lineHeight={1.5} color="#303030">
    线下收片将跳过云选片环节，直接进入「待确认」状态。请确认已通过其他渠道发送精修照片。
  </Text>
)

/**
 * Asks the photographer after the shoot whether to send the photos here, or whether they were handed over outside the app. While an upload
 * of them exists, it opens that at once.
 */
export function offerDelivery(order: OrderDetail) {
  const sendPhotos = () => navigator.push(RouteTable.cameramanAddPhotoPage, { order })
  if (findUpload('uploadRaw', order.order_id)) return sendPhotos()
  const ways = {
    在线选片: sendPhotos,
    已线下发片: () =>
      AlertDialogs.showAlert({
        content: warning,
        onConfirm: () => tellSentOffline(order),
      }),
  }
  ActionSheet.showOptions(
    Object.keys(ways).map((title) => ({ title })),
    (index) => Object.values(ways)[index]?.(),
  )
}

async function tellSentOffline({ order_id = '', status }: OrderDetail) {
  const { ok } = await sendStep({
    send: () => OrderApi.markPhotosSentOffline(order_id),
    event: new OrderChangedEvent(order_id, OrderStatus.deliveredElsewhere, status),
  })
  // The list may show an outdated status: load it anew.
  if (!ok) eventBus.fire(new OrderChangedEvent())
}

export function showSentOffline(time = 2000) {
  PopupOverlays.showTimedNotice(<p className={styles.notice}>{'您已线下发片，\n等待客户确认。'}</p>, { time })
}
