/*
 * Lets a photographer pick photos for an order and send them, in one of two forms chosen by the
 * status of the order passed in. Both forms keep the picked photos in a draft, and show those of
 * the upload task instead while there is one. A tap first counts the photos sent earlier, then
 * compares the new total with what the customer is due and asks before sending fewer. The unedited
 * photos go on to an upload page, the refined ones straight to `handOver`.
 */
import { useEffect, useState } from 'react'
import { OrderStatus, takingUnedited } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useLatest } from '@/core/useLatest'
import { handOver } from '@/media/upload/handOver'
import { useUpload } from '@/media/upload/useUpload'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { countChosen, countRefined, countUnedited, countWanted } from '@/orders/countPhotos'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { DeliveryPage } from './DeliveryPage'
import { UploadMediaPickerGrid } from './UploadMediaPickerGrid'
import { deliveryForm, useDeliveryDraft } from './useDeliveryDraft'

interface CameramanAddPhotoPageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/cameramanAddPhotoPage': CameramanAddPhotoPageProps
  }
}

/** For packages without a number of photos. */
const mostPhotos = 300
/**
 * The longest clip in seconds if the order sets no length.
 */
const usualClip = 30

const isClip = ({ pickedAsset }: UploadedImage) => pickedAsset?.kind === 'video'

const refining: readonly string[] = [OrderStatus.toRefine, OrderStatus.toReceive]

/** The photographer sends the unedited photos here, and after the customer's choice the refined ones. */
export const CameramanAddPhotoPage = ({ order }: CameramanAddPhotoPageProps) =>
  refining.includes(order.status ?? '') ? <RefinedPhotos given={order} /> : <UneditedPhotos given={order} />

function UneditedPhotos({ given }: { given: OrderDetail }) {
  const { order } = useOrder(given, { statuses: takingUnedited })
  const task = useUpload('uploadRaw', order.order_id)
  const [photos, setPhotos] = useDeliveryDraft(order, 'uploadRaw', task)
  // A missing number gives NaN and '0' gives 0, and both fall back to 300; '45' gives 45.
  const count = Number(order.negative_numbers) || mostPhotos

  // Runs after the count has arrived, so it goes through `useLatest` to see the photos of the
  // latest render, not those at the tap.
  const goOn = useLatest(async (sent: number) => {
    // Removed while the earlier ones were counted.
    if (photos.length === 0) return
    const total = sent + photos.length
    // Falls back to 0 here, not 300: without a promised number no total is too small. With 50
    // promised, 30 sent and 15 picked, 45 < 50 asks; with 20 picked it goes straight on.
    const promised = Number(order.negative_numbers) || 0
    if (
      total < promised &&
      !(await ConfirmDialog.ask(`套餐含${promised}张原片，目前共${total}张，确认只发这些吗？`, '继续'))
    )
      return
    navigator.push(RouteTable.cameramanUploadWidget, { order, photos })
  })
  const countAndGoOn = () => {
    if (photos.length === 0) return showToast('请添加照片')
    openOnAnswer('unedited photos', () => countUnedited(order), goOn)
  }
  return (
    <DeliveryPage
      title="原片"
      taskType="uploadRaw"
      task={task}
      buttonWidth={123}
      next={{ text: '推荐精修', sendingText: '上传原片中' }}
      holdsPicked={!task && photos.length > 0}
      onTap={countAndGoOn}
    >
      <UploadMediaPickerGrid
        section={{
          type: 'image',
          title: `请帮客人选择${count}张原片`,
          addText: '添加原片',
          limit: count,
          items: task?.sourceItems ?? photos,
        }}
        onChanged={setPhotos}
        uploadedCount={task?.counts.imageCount}
      />
    </DeliveryPage>
  )
}

function RefinedPhotos({ given }: { given: OrderDetail }) {
  const { order } = useOrder(given, { statuses: refining })
  const { order_id = '', refinement_numbers, video_long } = order
  const chosen = useChosenCount(order)
  const task = useUpload('uploadTruing', order.order_id)
  // One draft holds photos and clips together; the two lists below are views of it.
  const [picked, setPicked] = useDeliveryDraft(order, 'uploadTruing', task)
  const photos = picked.filter((image) => !isClip(image))
  const clips = picked.filter(isClip)
  const longest = Number(video_long) || usualClip

  const send = useLatest(async (sent: number, wanted: Wanted) => {
    // Removed while the earlier ones were counted.
    if (photos.length === 0) return
    const total = sent + photos.length
    // Asks if either number is missed: with 12 chosen, 10 due, 4 sent and 7 picked, 11 < 12. A
    // refusal returns before anything is handed over.
    if (total < Math.max(wanted.chosen, wanted.due) && !(await askToSendFewer(total, wanted))) return
    const form = deliveryForm(order, 'uploadTruing')
    // Clips travel along with the photos, though they do not count towards the total.
    handOver({ taskType: 'uploadTruing', sourceItems: picked, finishParams: order_id, form })
  })
  const countAndSend = () => {
    if (photos.length === 0) return showToast('请添加照片')
    openOnAnswer(
      'refined photos',
      async () => [await countRefined(order), await countWanted(order)] as const,
      (counts) => send(...counts),
    )
  }
  const sent = task?.sourceItems
  // Each grid handles its own kind, so its callback joins the other kind again; without that,
  // choosing a clip would drop the photos from the draft. The photo limit is the greater of
  // package and choice: 10 and 12 give 12, and 300 applies if both are 0.
  return (
    <DeliveryPage
      title="发送精修"
      taskType="uploadTruing"
      task={task}
      buttonWidth={190}
      holdsPicked={!task && picked.length > 0}
      onTap={countAndSend}
    >
      <UploadMediaPickerGrid
        section={{
          type: 'image',
          title: '请选择要发送的精修片',
          addText: '添加精修',
          // The customer may have chosen more photos than the package includes.
          limit: Math.max(Number(refinement_numbers) || 0, chosen) || mostPhotos,
          items: sent?.filter((image) => !isClip(image)) ?? photos,
        }}
        onChanged={setPicked && ((next) => setPicked([...next, ...clips]))}
        uploadedCount={task?.counts.imageCount}
      />
      <UploadMediaPickerGrid
        section={{
          type: 'video',
          title: `请选择要发送的视频花絮(${longest}秒以内)`,
          addText: '添加花絮',
          limit: 1,
          longest,
          items: sent?.filter(isClip) ?? clips,
        }}
        onChanged={setPicked && ((next) => setPicked([...photos, ...next]))}
        uploadedCount={task?.counts.videoCount}
      />
    </DeliveryPage>
  )
}

type Wanted = Awaited<ReturnType<typeof countWanted>>

/**
 * Begins with the count that came with the order, or 0, and replaces it when the counting is done.
 * A new `order` object counts again.
 */
function useChosenCount(order: OrderDetail): number {
  const [count, setCount] = useState(order.chosen_count ?? 0)
  useEffect(() => {
    countChosen(order).then(setCount)
  }, [order])
  return count
}

/**
 * With fewer refined photos than are due, the order does not complete by itself: the photographer is only paid once the customer confirms.
 */
function askToSendFewer(total: number, { chosen, due }: Wanted): Promise<boolean> {
  const wanted = due > chosen ? `套餐含精修${due}张` : `客户选了${chosen}张`
  // With 10 due and 12 chosen, a total of 11 asks without this warning, as the due number is
  // reached; 9 adds it.
  const outcome = total < due ? '补齐前，订单不会自动收片。' : ''
  return ConfirmDialog.ask(`${wanted}，精修共${total}张。${outcome}确认发送吗？`, '发送')
}
