/*
 * Shows what was delivered for an order and offers the one step that fits the viewer and the
 * status: adding photos, confirming, evaluating or downloading. `useOrder` supplies the current
 * order and `takeStep`, while `GatherRefineBloc` supplies the delivery; the two together determine
 * the title, the buttons and the callbacks given to `DeliveryView`. Confirming goes through
 * `askToReceive` before anything is sent, and a successful confirmation goes on to the evaluation.
 * `AlbumActions` follows the download by listening to the shared upload manager.
 */
import { useEffect, useRef } from 'react'
import { skip } from 'rxjs'
import { OrderStatus, received } from '@/agreed/OrderStatus'
import { useOwned, useRecord } from '@/core/bloc/useBloc'
import { OrderPhotosChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { useIsSending } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import type { VideoInfo } from '@/models/VideoInfo'
import { OrderApi } from '@/orders/OrderApi'
import { openEvaluation, openStory } from '@/orders/openEvaluation'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RecordPage } from '@/ui/visual/RecordPage'
import { askToReceive } from './askToReceive'
import { DeliveryView } from './DeliveryView'
import { DownloadDotIcon } from './DownloadDotIcon'
import { Delivery, GatherRefineBloc } from './GatherRefineBloc'
import styles from './GatherRefinePage.module.css'
import { useAlbumDownload } from './useAlbumDownload'

interface GatherRefinePageProps {
  order: OrderDetail
  /** Opened from the photographer's albums: only shows the photos, whatever status the order has. */
  isAlbum?: boolean
}

/**
 * Ties this route to its props, so that the compiler checks the arguments wherever it is pushed.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    [RouteTable.gatherPicchatPageturesPage]: GatherRefinePageProps
  }
}

/** The customer has the photos, or confirms them here. */
const statuses = [OrderStatus.toReceive, ...received, OrderStatus.appealed, OrderStatus.paidBack]

/** The refined photos and clips of an order. The customer confirms them here, and the photographer sees what was sent. */
export function GatherRefinePage({ order: given, isAlbum = false }: GatherRefinePageProps) {
  const { order_id = '' } = given
  const bloc = useOwned(() => new GatherRefineBloc(order_id))
  const loadBesides = () => bloc.load()
  const { order, isCustomer, takeStep } = useOrder(given, { statuses: isAlbum ? undefined : statuses, loadBesides })
  // An album counts as received whatever its status: this opens the titles to taps and takes away
  // deletion and the upload button.
  const isReceived = isAlbum || order.status !== OrderStatus.toReceive
  // Until the records have loaded, an empty delivery stands in, which also keeps the confirm
  // button hidden.
  const delivery = useRecord(bloc) ?? new Delivery()

  const openAlbum = () => navigator.push(RouteTable.orderPhotoAlbumPage, { order, photos: delivery.photos })

  const evaluate = () => openEvaluation(order, delivery.photos)

  const confirm = () => {
    // The photos on the screen. If the server has others by now, it refuses, and the page shows them.
    const { photos, addresses } = delivery
    // The addresses were taken at the tap, so a reload while the question is open does not change
    // what is sent. They include the clips, whereas the question counts photos alone: 9 photos and
    // 2 clips ask about 9 and send 11 addresses.
    const send = () => OrderApi.confirmRefineSignal(order_id, addresses)
    const receive = () => takeStep({ send, next: OrderStatus.toRate, failed: '请求失败,请重新确认', goOn: evaluate })
    return askToReceive(order, photos.length, receive)
  }

  const remove = (item: UploadedImage | VideoInfo) => {
    // The class picks the request, so photos must be real `UploadedImage` objects: a plain object
    // would be deleted as a clip.
    const isPhoto = item instanceof UploadedImage
    const send = () =>
      isPhoto
        ? OrderApi.deleteRefinedImage(order_id, item.img_url ?? '')
        : OrderApi.deleteVideo(order_id, item.vcr_url ?? '')
    AlertDialogs.showAlert({
      content: isPhoto ? '是否确认删除精修片' : '是否确认删除视频花絮',
      onConfirm: async () => {
        const event = new OrderPhotosChangedEvent()
        // The item leaves the screen only once the step has succeeded. `item` must be the object
        // from the delivery, since `drop` compares by identity.
        if (await takeStep({ send, event })) bloc.drop(item)
      },
    })
  }

  const waitingTitle = isCustomer ? '待确认收片' : '已上传精修'
  // The order of the checks matters. Any status but `toReceive` counts as received, so an order
  // awaiting evaluation would get the album buttons if that check came first.
  const buildActions = () => {
    if (!isCustomer) return !isReceived && <AddRefinedButton order={order} />
    if (order.awaitsEvaluation) return <BarButton text="立即评价" onTap={evaluate} />
    // `isReceived` is wider than the list `received`: an order whose status is not in that list
    // can be downloaded here, but gets no story button.
    if (isReceived) return <AlbumActions {...{ order, delivery, openAlbum }} />
    // Confirming pays the photographer, so it needs photos to look at.
    return !delivery.isEmpty && <BarButton text="确认" onTap={confirm} />
  }
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => (
        <CommonAppBar title={isReceived ? order.package_title : waitingTitle} actions={buildActions()} />
      )}
      buildContent={() => (
        <DeliveryView
          order={order}
          delivery={delivery}
          isCustomer={isCustomer}
          onTitleTap={isReceived ? openAlbum : undefined}
          onDelete={isCustomer || isReceived ? undefined : remove}
        />
      )}
    />
  )
}

/**
 * Without `onTap` the button is disabled and serves as a label.
 */
const BarButton = ({ text, onTap }: { text: string; onTap?: () => void }) => (
  <DebouncedTapArea data-small className={styles.button} disabled={!onTap} onTap={onTap}>
    {text}
  </DebouncedTapArea>
)

function AddRefinedButton({ order }: { order: OrderDetail }) {
  // While refined photos of this order are being sent, the button only tells so and cannot open
  // the upload page again.
  if (useIsSending('uploadTruing', order.order_id)) return <BarButton text="正在上传" />
  return <BarButton text="添加精修" onTap={() => navigator.push(RouteTable.cameramanAddPhotoPage, { order })} />
}

interface AlbumActionsProps {
  order: OrderDetail
  delivery: Delivery
  openAlbum: () => void
}

/** After the evaluation, the customer can download the album and publish it as a story. */
function AlbumActions({ order, delivery, openAlbum }: AlbumActionsProps) {
  const { isDownloading, download } = useAlbumDownload(order)
  // A ref, because `save` needs the latest value and nothing drawn depends on it. Once a download
  // has begun, later taps open the album instead of starting another, even after it has finished.
  const hasBegun = useRef(false)
  // This message replaces the general one of `onUploadProgress`, unless that tells of missing photos.
  useEffect(() => {
    const events = UploadImageTaskManager.instance.notifier.pipe(skip(1)).subscribe((event) => {
      if (event.taskType === 'downloadData' && event.uploadState === 'finish' && !event.data) showToast('下载成功')
    })
    // Without this, each visit would leave a listener behind, and one finished download would show
    // several messages.
    return () => events.unsubscribe()
  }, [])
  const save = async () => {
    if (isDownloading || hasBegun.current) return openAlbum()
    // Taken before the wait, so that the check afterwards refers to the place of the tap.
    // Otherwise the album could open on top of a page that the customer has moved on to.
    const isHere = rememberPlace()
    // If the download did not begin, `hasBegun` stays false and the next tap tries again.
    if (!(await download(delivery.photos))) return
    hasBegun.current = true
    showToast('开始下载图片')
    if (isHere()) openAlbum()
  }
  return (
    <>
      {delivery.photos.length > 0 && <DownloadDotIcon hasDot={isDownloading} onTap={save} />}
      {received.includes(order.status ?? '') && (
        <DebouncedTapArea data-small className={styles.story} aria-label="分享故事" onTap={() => openStory(order)}>
          <img src={AppImages.albumShare} alt="" />
        </DebouncedTapArea>
      )}
    </>
  )
}
