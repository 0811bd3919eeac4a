/*
 * Shows the unedited photos of an order, in one of two forms picked by comparing the order's
 * photographer with the current user. Both forms own a PhotoSelectionBloc, have it loaded through
 * useOrder and share one page frame that hands them the loaded groups. The customer marks photos
 * and sends the choice in one step. The photographer adds photos on another page and deletes
 * single ones here after a confirmation.
 */
import type { ReactNode } from 'react'
import { OrderStatus } from '@/agreed/OrderStatus'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { OrderPhotosChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useIsSending } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { OrderApi } from '@/orders/OrderApi'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { TitleBar } from '@/ui/bars/TitleBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { RecordPage } from '@/ui/visual/RecordPage'
import { type PhotoGroup, PhotoSelectionBloc } from './PhotoSelectionBloc'
import { PhotoSelectionCounts, PhotoSelectionView } from './PhotoSelectionView'
import styles from './PhotoSelectionView.module.css'

interface CustomerSelectPhotoPageProps {
  order: OrderDetail
}

/**
 * Types the arguments of this path for the navigator.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/customerSelectPicPage': CustomerSelectPhotoPageProps
  }
}

/** The unedited photos of an order. The customer chooses among them, the photographer adds and deletes some. */
export const CustomerSelectPhotoPage = ({ order }: CustomerSelectPhotoPageProps) =>
  order.camerist_id === ApiClient.currentUsername() ? <SentPhotos given={order} /> : <PhotoChoice given={order} />

/** The customer may change the choice until a refined photo has arrived. */
const choosing = [OrderStatus.toChoose, OrderStatus.toRefine]

function PhotoChoice({ given }: { given: OrderDetail }) {
  // The flag tells the two uses of the bloc apart: true for choosing, false in SentPhotos.
  const bloc = useOwned(() => new PhotoSelectionBloc(given, true))
  const loadBesides = () => bloc.load()
  const { takeStep } = useOrder(given, { statuses: choosing, loadBesides })
  // Called for the new render at each change; the values themselves are read from the bloc.
  useBlocState(bloc)

  const send = async () => {
    // An empty choice never reaches the server.
    if (bloc.chosen.length === 0) return showToast('请选择精修图片')
    const done = '已通知摄影师开始精修，请耐心期待吧！'
    const failed = '上传失败，请重新上传'
    const goOn = () => navigator.popToMain()
    // The bloc finishes only after a step that takeStep reports as taken. After a failure the
    // marks stay for another attempt.
    if (await takeStep({ send: () => bloc.send(), next: OrderStatus.toRefine, done, failed, goOn })) bloc.finish()
  }
  // Before the first photos arrive bloc.data is empty, so there is no button to send a choice.
  return (
    <PhotoPage bloc={bloc} title="在线选片" action={bloc.data && <StyledButton onTap={send}>选好了</StyledButton>}>
      {(groups) => (
        <>
          <PhotoSelectionCounts bloc={bloc} />
          <PhotoSelectionView bloc={bloc} groups={groups} />
        </>
      )}
    </PhotoPage>
  )
}

function SentPhotos({ given }: { given: OrderDetail }) {
  const bloc = useOwned(() => new PhotoSelectionBloc(given, false))
  const loadBesides = () => bloc.load()
  // Unlike the customer's form, this one is meant for the choosing status alone.
  const { order, takeStep } = useOrder(given, { statuses: [OrderStatus.toChoose], loadBesides })
  // While photos of this order are uploading, the button shows the progress and cannot be tapped.
  const isSending = useIsSending('uploadRaw', order.order_id)
  const { order_id = '' } = order

  // The event goes along with the step because pages that show these photos load again when they
  // hear it.
  const remove = ({ img_url = '' }: UploadedImage) =>
    takeStep({ send: () => OrderApi.deleteUneditedImage(order_id, img_url), event: new OrderPhotosChangedEvent() })
  // The request is sent from onConfirm, so closing the question deletes nothing.
  const ask = (photo: UploadedImage) =>
    AlertDialogs.showAlert({ content: '是否确认删除原片', onConfirm: () => remove(photo) })
  const action = (
    <StyledButton enabled={!isSending} onTap={() => navigator.push(RouteTable.cameramanAddPhotoPage, { order })}>
      {isSending ? '正在上传' : '添加原片'}
    </StyledButton>
  )
  return (
    <PhotoPage bloc={bloc} title="已上传原片" action={action}>
      {(groups) => <PhotoSelectionView bloc={bloc} groups={groups} onDelete={ask} />}
    </PhotoPage>
  )
}

interface PhotoPageProps {
  bloc: PhotoSelectionBloc
  title: string
  action: ReactNode
  /**
   * A function instead of plain elements, because the groups exist only once the bloc has loaded
   * them.
   */
  children: (groups: readonly PhotoGroup[]) => ReactNode
}

/**
 * The bar is built apart from the content, so the title does not have to wait for the photos.
 */
function PhotoPage({ bloc, title, action, children }: PhotoPageProps) {
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => <TitleBar title={title} actions={action} />}
      buildContent={(groups) => <div className={styles.page}>{children(groups)}</div>}
    />
  )
}
