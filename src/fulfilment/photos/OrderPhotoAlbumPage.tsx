import { useEffect } from 'react'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { MessageState } from '@/core/bloc/states'
import { useBlocListener, useBlocState, useOwned } from '@/core/bloc/useBloc'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import type { RouteTable } from '@/core/RouteTable'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { TitleBar } from '@/ui/bars/TitleBar'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { OrderPhotoAlbumBloc } from './OrderPhotoAlbumBloc'
import styles from './OrderPhotoAlbumPage.module.css'
import { PhotoWallView } from './PhotoWallView'
import { useAlbumDownload } from './useAlbumDownload'

interface OrderPhotoAlbumPageProps {
  order: OrderDetail
  photos: UploadedImage[]
}

declare module '@/core/navigator' {
  interface RouteArguments {
    [RouteTable.orderPhotoAlbumPage]: OrderPhotoAlbumPageProps
  }
}

/** The refined photos of an order to look at. Its customer saves them to the phone, and says who may show them. */
export function OrderPhotoAlbumPage({ order: given, photos }: OrderPhotoAlbumPageProps) {
  const { order, isCustomer } = useOrder(given)
  const { order_id = '', package_title, begin_datetime } = order
  const { isDownloading, download } = useAlbumDownload(order)

  const saveAll = () => {
    if (isDownloading) showToast('正在下载中...')
    else download(photos)
  }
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

/** Not before it is known how they stand. */
function AlbumSettingsButton({ orderId }: { orderId: string }) {
  const bloc = useOwned(() => new OrderPhotoAlbumBloc(orderId))
  useEffect(() => {
    bloc.add(new LoadEvent())
  }, [bloc])
  useBlocState(bloc)
  useBlocListener(bloc, (state) => {
    if (state instanceof MessageState) showToast(state.text ?? '')
  })
  const save = async (setting: object) => {
    LoadingDialog.show()
    await bloc.add(new UpdateEvent({ value: setting }))
    LoadingDialog.hide()
  }
  if (bloc.settings.length === 0) return null
  return (
    <DebouncedTapArea
      data-small
      className={styles.settings}
      onTap={() => ActionSheet.showShareSettings(bloc.settings, save)}
    >
      相册设置
    </DebouncedTapArea>
  )
}
