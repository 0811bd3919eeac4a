/*
 * Shows the photos chosen for retouching, with names and wishes, to both sides of an order. A list
 * bloc loads them, and useOrder keeps the order up to date and has the photos loaded along with
 * it. The count, the copy button and the text on extra photos derive from what the bloc has
 * loaded. The bottom button depends on the side: the customer goes back to choosing, the
 * photographer goes on to sending refined photos.
 */
import { useState } from 'react'
import { OrderStatus } from '@/agreed/OrderStatus'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { ResultState } from '@/core/bloc/states'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { wholeList } from '@/core/bloc/wholeList'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { useIsSending } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { OrderApi } from '@/orders/OrderApi'
import { useOrder } from '@/orders/useOrder'
import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'
import { TitleBar } from '@/ui/bars/TitleBar'
import { BottomButton } from '@/ui/controls/BottomButton'
import { StyledButton } from '@/ui/controls/StyledButton'
import { type ViewMode, ViewModeSwitch } from '@/ui/controls/ViewModeSwitch'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { QVScrollViewType, RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './CameristStayTruingPage.module.css'
import { PhotoSelectionCounter } from './PhotoSelectionCounter'

interface CameristStayTruingPageProps {
  order: OrderDetail
}

/**
 * Merges this page's arguments into the navigator's route types, so that pushing the path is
 * checked against them.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/cameramanStayTruingPage': CameristStayTruingPageProps
  }
}

/** The photos that the customer wants retouched, with the notes for it. */
export function CameristStayTruingPage({ order: given }: CameristStayTruingPageProps) {
  const { order_id = '' } = given
  // useOwned keeps one bloc for the page, and the address tells photos apart in the list.
  const bloc = useOwned(
    () =>
      new PagedListBloc(
        wholeList(() => OrderApi.fetchPendingRefines(order_id)),
        '',
        { idOf: ({ img_url }) => img_url },
      ),
  )
  // The customer may change the choice until a refined photo has arrived.
  const loadBesides = () => bloc.load()
  // From here on the page uses the order that useOrder returns, not the one it was opened with,
  // which may be out of date.
  const { order, isCustomer } = useOrder(given, { statuses: [OrderStatus.toRefine], loadBesides })
  const state = useBlocState(bloc)
  const photos = bloc.loaded
  // An empty list alone may mean that nothing has loaded yet, so it counts only together with a
  // ResultState. After a failed first load there are 0 photos and no result: no count and no copy
  // button. If a reload fails with 1 photo loaded, 1 > 0 still holds and both stay.
  const isKnown = photos.length > 0 || state instanceof ResultState
  // 0 shows two columns of small photos, 1 a single column of large ones.
  const [viewMode, setViewMode] = useState<ViewMode>(0)
  // Tied to the order's id, so an upload for another order does not block the button.
  const isSending = useIsSending('uploadTruing', order.order_id)
  // Made anew at each render, so its texts follow the current order and number of photos.
  const counts = new PhotoSelectionCounter(order, photos.length)

  const copyNames = async () => {
    // Names keep the order of the list, separated by commas; photos a and b give "a,b". The toast
    // appears only if the copying succeeded.
    if (await copyToClipboard(photos.map(({ name }) => name).join(','))) showToast('复制成功')
  }
  // indexOf compares by identity, so the tapped photo must be an object from this very list. The
  // notes are shown but cannot be edited here.
  const open = (photo: UploadedImage) =>
    openPicturePreview(photos, photos.indexOf(photo), {
      bottomBarType: 'select_pic_remark',
      opinionTitle: '精修意见：',
      opinionEditable: false,
      showName: true,
    })
  const bottom = isCustomer ? (
    <BottomButton height={26} onTap={() => navigator.push(RouteTable.customerSelectPicPage, { order })}>
      重新选片
    </BottomButton>
  ) : (
    <BottomButton
      height={26}
      enabled={!isSending}
      onTap={() => navigator.push(RouteTable.cameramanAddPhotoPage, { order })}
    >
      {isSending ? '正在发布' : '发送精修'}
    </BottomButton>
  )
  // The view mode sets the columns, the cell ratio and the picture size together: mode 1 asks for
  // size 500 in one column, mode 0 for 200 in two. All photos come in one load, so pulling up for
  // more is off.
  return (
    <PageScaffold
      bar={
        <TitleBar title="待精修" actions={isKnown && <StyledButton onTap={copyNames}>一键复制文件名</StyledButton>} />
      }
      bottom={bottom}
    >
      <header className={styles.header}>
        <h2>待精修{isKnown && `（${photos.length}张）`}</h2>
        <ViewModeSwitch value={viewMode} onChanged={setViewMode} firstLabel="小图浏览" />
      </header>
      {counts.extraText && (
        <p className={styles.extra}>
          {counts.extraText}
          <br />
          {counts.settlingText(isCustomer ? '摄影师' : '客户')}
        </p>
      )}
      <RefreshListPage
        bloc={bloc}
        pullUpEnabled={false}
        className={styles.photos}
        scrollViewType={QVScrollViewType.grid}
        gridDelegate={{
          columns: viewMode === 1 ? 1 : 2,
          ratio: viewMode === 1 ? 0.87 : 0.75,
          rowGap: 15,
          columnGap: 15,
        }}
        buildItem={(photo) => (
          <PendingPhoto photo={photo} size={viewMode === 1 ? 500 : 200} onTap={() => open(photo)} />
        )}
      />
    </PageScaffold>
  )
}

function PendingPhoto({ photo, size, onTap }: { photo: UploadedImage; size: number; onTap: () => void }) {
  // The address and the view must agree on the type, hence one constant for both.
  const imageType = QVImageType.nomal
  return (
    <DebouncedTapArea className={styles.photo} onTap={onTap}>
      <NetworkImageView address={networkImageAddress(photo.img_url ?? '', imageType, size)} imageType={imageType} />
      <span className={styles.name}>{photo.name}</span>
      <span className={styles.wish}>{photo.requirement}</span>
    </DebouncedTapArea>
  )
}
