/*
 * Shows the photos it was opened with as a wall under the package title and date, with the
 * progress of this order's download above them. The order is kept current by `useOrder`, but the
 * photos come from the route and are not loaded here. Customers also get a menu for downloading
 * everything and, unless the order awaits evaluation, a switch for sharing. That switch loads and
 * saves its setting on its own, apart from the rest of the page.
 */
import { useEffect, useState } from 'react'
import { BehaviorSubject } from 'rxjs'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import type { RouteTable } from '@/core/RouteTable'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { OrderApi } from '@/orders/OrderApi'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { TitleBar } from '@/ui/bars/TitleBar'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { sendStep } from '@/ui/dialogs/sendStep'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OrderPhotoAlbumPage.module.css'
import { PhotoWallView } from './PhotoWallView'
import { useAlbumDownload } from './useAlbumDownload'

interface OrderPhotoAlbumPageProps {
  order: OrderDetail
  photos: UploadedImage[]
}

/**
 * Whoever pushes this route must supply the photos along with the order; the compiler checks it.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    [RouteTable.orderPhotoAlbumPage]: OrderPhotoAlbumPageProps
  }
}

/** The refined photos of an order, as an album. The customer can download them, and decide who may show them. */
export function OrderPhotoAlbumPage({ order: given, photos }: OrderPhotoAlbumPageProps) {
  const { order, isCustomer } = useOrder(given)
  const { order_id = '', package_title, begin_datetime } = order
  const { isDownloading, download } = useAlbumDownload(order)

  // A second request during a download gives only a message, so the same photos are not queued
  // twice.
  const saveAll = () => {
    if (isDownloading) showToast('正在下载中...')
    else download(photos)
  }
  // For the photographer this is `false`, which leaves the bar without buttons.
  const actions = isCustomer && (
    <>
      {!order.awaitsEvaluation && <AlbumSettingsButton orderId={order_id} />}
      <DebouncedTapArea
        data-small
        className={styles.more}
        aria-label="更多"
        onTap={() => ActionSheet.showOptions([{ title: '全部下载' }], saveAll)}
      >
        <img src={AppImages.userCenterShare} alt="" />
      </DebouncedTapArea>
    </>
  )
  return (
    <PageScaffold bar={<TitleBar flat actions={actions} />}>
      <TransferStatusView queue={UploadImageTaskManager.instance} types={['downloadData']} orderId={order_id} />
      <PhotoWallView
        photos={photos}
        downloadable={isCustomer}
        header={
          <header className={styles.header}>
            <h2>{package_title}</h2>
            <time>{formatChineseDate(begin_datetime, DateFormat.ZH_YEAR_MONTH_DAY)}</time>
          </header>
        }
      />
    </PageScaffold>
  )
}

/** Hidden until the present setting has loaded. */
function AlbumSettingsButton({ orderId }: { orderId: string }) {
  // The state holds a subject, not a plain boolean: the action sheet and `save` share it, so a
  // switch in the sheet is seen here without a new render. Undefined means that no setting has
  // come yet.
  const [isForbidden, setForbidden] = useState<BehaviorSubject<boolean>>()
  useEffect(() => {
    // An empty answer sets nothing, so the button stays hidden instead of offering a guessed
    // setting. Another order loads its own.
    OrderApi.fetchAlbumPermission(orderId).then(
      (permission) => permission && setForbidden(new BehaviorSubject(permission.allow_camerist_share === '1')),
    )
  }, [orderId])
  if (!isForbidden) return null

  // Runs when the subject already has its new value, and sends that. Switching from off to on
  // sends '1'.
  const save = async () => {
    const { ok } = await sendStep({ send: () => OrderApi.saveCameristShare(orderId, isForbidden.value ? '1' : '0') })
    // Turns the switch back after a refusal, so that it shows the setting from before: true
    // becomes false again.
    if (!ok) isForbidden.next(!isForbidden.value)
  }
  return (
    <DebouncedTapArea
      data-small
      className={styles.settings}
      onTap={() => ActionSheet.showShareSettings([{ title: '不允许摄影师分享', isOn: isForbidden }], save)}
    >
      相册设置
    </DebouncedTapArea>
  )
}
