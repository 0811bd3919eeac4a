/*
 * Signs in as one fixed photographer, fills the device with demo data and offers a row for each
 * picture feature. Setting up runs once on mount, and the list of orders waits for its end, while
 * the other rows can be tapped from the beginning. Orders are read from the cards in the local
 * message table, and a tap fetches the full order before opening it. Two status views stand on top
 * because uploads run through two separate queues.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { startUserSession } from '@/auth/userSession'
import { useTableValue } from '@/chat/tableList'
import { navigator } from '@/core/navigator'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { openGallery } from '@/media/browser/openGallery'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { startUploads } from '@/media/upload/startUploads'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { nonOrderTypes } from '@/media/upload/UploadImageTask'
import { UploadImageTaskManager, UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { AppGlobals } from '@/models/AppGlobals'
import type { OrderMessage } from '@/models/OrderMessage'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { OrderApi } from '@/orders/OrderApi'
import { openOrder } from '@/orders/openOrder'
import { orderStatusText } from '@/orders/orderStatusText'
import { openSeriesEditor } from '@/publish/openSeriesEditor'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { InfoListTile } from '@/ui/rows/RowTile'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { bringDemoPhotos } from './demoPhotos'
import { CodesPage, ScanPage } from './ScanPages'
import { startDemo } from './startDemo'
import { WorkPage } from './WorkPage'

const photographer = '100000201'
/**
 * Both status views get this same list: the types that have nothing to do with orders, and the two
 * that deliver one.
 */
const allTypes = [...nonOrderTypes, 'uploadRaw', 'uploadTruing'] as const

const seeds = ['photo-017', 'photo-042', 'photo-004', 'photo-033', 'photo-058'].map((name) => `files/seed/${name}.jpg`)
/**
 * Names count up with the place in the list, from DSC_2041.jpg to DSC_2045.jpg for the five seeds.
 */
const photos = seeds.map((img_url, index) => UploadedImage.of({ img_url, name: `DSC_${2041 + index}.jpg` }))

async function logIn() {
  const mobile = '12000000201'
  const request = { username: mobile, status: '0', password: 'Quovix2026' }
  const { ok, data } = await ApiClient.post('/usr/login/', request, { toast: true })
  if (ok) await startUserSession(data, mobile)
}

/**
 * The order matters: startDemo restores a stored session, and only then does currentUser tell
 * whether a login is needed. Uploads start after that, so that they find a user. A login that the
 * server turns down does not stop the later steps.
 */
async function start() {
  await startDemo()
  if (AppGlobals.currentUser?.username !== photographer) await logIn()
  startUploads()
  await SeriesSettingsCache.ensure()
  await bringDemoPhotos()
}

/** One line for each order, with its latest card. */
async function readOrders(): Promise<OrderMessage[]> {
  const cards = await ChatMessageDao.orderMessages()
  // A card stays if it is the first with its order_id: of orders A, B, A the places 0 and 1 stay,
  // and 2 goes because findIndex answers 0. So the order in which the query returns the cards
  // decides which one counts as the latest.
  return cards.filter(({ order_id }, place) => cards.findIndex((card) => card.order_id === order_id) === place)
}

const openStep = async ({ order_id = '' }: OrderMessage) => {
  // The card holds just a summary, so the order is fetched anew at each tap. Without an answer
  // nothing opens.
  const order = await OrderApi.fetchOrderDetail(order_id)
  if (order) openOrder(order)
}

/**
 * Returns a handler instead of pushing at once, so it can be called while the table below is being
 * built.
 */
const open = (page: ReactNode) => () => {
  navigator.pushPage(page)
}

const demos: [title: string, subtitle: string, onTap: () => void][] = [
  ['发布作品', '最多九张', open(<WorkPage />)],
  ['发布摄影服务', '选好的照片马上上传', openSeriesEditor.begin],
  ['看图', '双击、双指缩放，拖走关闭', () => openGallery(seeds)],
  [
    '选片',
    '标记照片，写精修意见',
    () =>
      openPicturePreview(photos, 0, {
        topBarType: 'select_pic_remark',
        bottomBarType: 'select_pic_remark',
        showName: true,
      }),
  ],
  ['扫一扫', '用摄像头或相册里的照片', open(<ScanPage />)],
  ['二维码', '给另一台手机扫', open(<CodesPage />)],
]

/** All that has to do with pictures, in the hands of a photographer with orders. */
export function MediaDemo() {
  const [isReady, setIsReady] = useState(false)
  useEffect(() => {
    // Uses finally, not then: the orders are also shown when a step of the start has failed, from
    // whatever the local table holds.
    start().finally(() => setIsReady(true))
  }, [])
  return (
    <PageScaffold bar={<CommonAppBar title="林见鹿" leading={null} />} scrolls>
      <TransferStatusView queue={UploadImageTaskManager.instance} types={allTypes} />
      <TransferStatusView queue={UploadQueue} types={allTypes} />
      {isReady && <Orders />}
      {demos.map(([title, subtitle, onTap]) => (
        <InfoListTile key={title} title={title} subtitle={subtitle} onTap={onTap} />
      ))}
    </PageScaffold>
  )
}

/**
 * Draws nothing until the first read is done. readOrders stands outside the component, so the hook
 * is given the same function at each render.
 */
const Orders = () =>
  useTableValue(readOrders)?.map((order) => (
    <InfoListTile
      key={order.order_id}
      title={order.title}
      subtitle={`${orderStatusText(order.status)}，${order.order_id}`}
      leading={<NetworkImageView address={order.img} width={44} />}
      onTap={() => openStep(order)}
    />
  ))
