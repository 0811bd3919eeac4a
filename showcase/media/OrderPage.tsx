/*
 * Sends the photos of one order and shows what has been delivered already. The order's status
 * decides between unedited and refined delivery, and with it the task type, the button text and
 * whether a clip may be added. Chosen items live in page state until handOver takes them with the
 * order's id. The delivered list comes from the server, is read again whenever the photos of an
 * order are reported as changed, and feeds both the preview and the download.
 */
import { useCallback, useEffect, useState } from 'react'
import { UploadMediaPickerGrid } from '@/camerist/UploadMediaPickerGrid'
import { OrderPhotosChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { PhotoGroupSection } from '@/fulfilment/photos/PhotoGroupSection'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { handOver } from '@/media/upload/handOver'
import { UploadImageTaskManager } from '@/media/upload/UploadImageTaskManager'
import { listOf, record } from '@/models/decodeRecord'
import type { OrderMessage } from '@/models/OrderMessage'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './forms.module.css'

const readPhotos = listOf(record(UploadedImage))
const readClips = listOf(record(VideoInfo))

/** What has been delivered: refined photos, then clips. */
async function readDelivered(order_id: string): Promise<(UploadedImage | VideoInfo)[]> {
  // Photos and clips come from two addresses and are decoded as different models. An answer
  // without data, or one that can't be decoded, adds nothing to the list. Photos go first, and the
  // preview relies on this one list, since a tap passes an index into it.
  const photos = await ApiClient.get('/orders/upload_refine/', { order_id })
  const clips = await ApiClient.get('/orders/one_click_up_vcr/', { order_id })
  return [...(readPhotos(photos.data ?? []) ?? []), ...(readClips(clips.data ?? []) ?? [])]
}

/** Delivers an order: unedited photos, of which some are recommended, or refined ones and a clip. */
export function OrderPage({ order: { order_id = '', status, title } }: { order: OrderMessage }) {
  const [photos, setPhotos] = useState<UploadedImage[]>([])
  const [clips, setClips] = useState<UploadedImage[]>([])
  const [delivered, setDelivered] = useState<(UploadedImage | VideoInfo)[]>([])
  // The callback changes only with order_id, so the effect below loads once for each order instead
  // of after every render.
  const load = useCallback(() => readDelivered(order_id).then(setDelivered), [order_id])
  useEffect(() => {
    load()
  }, [load])
  // The event's own content is not looked at: whichever order it concerns, this one is read again.
  useEvent(OrderPhotosChangedEvent, load)

  // Status '10' gives uploadTruing, the clip section and no marking of photos. Any other status
  // gives uploadRaw, where photos can be marked as recommended.
  const isRefined = status === '10'
  const taskType = isRefined ? 'uploadTruing' : 'uploadRaw'
  // Photos come before the clip in the task. The clip is optional, but the button stays disabled
  // until there is at least one photo. clips starts empty and is filled only by the section for
  // refined orders.
  const send = () => handOver({ taskType, sourceItems: [...photos, ...clips], finishParams: order_id })
  return (
    <PageScaffold
      bar={<CommonAppBar title={title} />}
      bottom={
        <div className={styles.actions}>
          <StyledButton enabled={photos.length > 0} onTap={send}>
            {isRefined ? '发送精修' : '发送原片'}
          </StyledButton>
          {delivered.length > 0 && (
            <StyledButton
              outlined
              onTap={() =>
                UploadImageTaskManager.instance.addTask({ taskType: 'downloadData', sourceItems: delivered })
              }
            >
              下载相册
            </StyledButton>
          )}
        </div>
      }
      scrolls
    >
      <UploadMediaPickerGrid
        section={{ type: 'image', title: '照片', addText: '添加照片', limit: 300, items: photos }}
        onChanged={setPhotos}
        canSelect={!isRefined}
      />
      {isRefined && (
        <UploadMediaPickerGrid
          section={{ type: 'video', title: '视频花絮', addText: '添加花絮', limit: 1, items: clips }}
          onChanged={setClips}
        />
      )}
      {delivered.length > 0 && (
        <PhotoGroupSection
          title="已交付"
          items={delivered}
          onPhotoTap={(index) => openPicturePreview(delivered, index, { downloadable: true, showName: true })}
        />
      )}
    </PageScaffold>
  )
}
