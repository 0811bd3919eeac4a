/*
 * Shows the photos of an unfinished series and lets them be added or withdrawn. One request on
 * mount brings the draft's id together with the photos already stored, and the grid appears once
 * that id is not empty, because uploads and deletions both carry it. The grid then reports its
 * whole new list, the page works out what was added and queues it at once, and the status view
 * follows the same queue.
 */
import { useEffect, useState } from 'react'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { TransferStatusView } from '@/media/upload/TransferStatusView'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { listOf, record } from '@/models/decodeRecord'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './forms.module.css'

const taskType = 'publishSeries'
const key_name = 'view'
const readPhotos = listOf(record(UploadedImage))

/** A section of a new series: its photos leave as soon as they are chosen, and can be taken back. */
export function DraftPage() {
  const [spu_id, setId] = useState('')
  const [images, setImages] = useState<UploadedImage[]>([])
  useEffect(() => {
    ApiClient.get('/works/drafts_series_img/').then(({ spu_id: id = '', data }) => {
      setId(id)
      setImages(readPhotos((data as Record<string, unknown> | undefined)?.ser_view_img ?? []) ?? [])
    })
  }, [])

  // New photos are told apart by object identity: with a and b held and a, b, c coming in, c alone
  // is queued. A list that only became shorter queues nothing.
  const change = (next: UploadedImage[]) => {
    const added = next.filter((image) => !images.includes(image))
    setImages(next)
    if (added.length > 0) UploadQueue.addTask({ taskType, sourceItems: added, finishParams: { key_name, spu_id } })
  }
  const remove = async (image: UploadedImage) => {
    // The queue lets go of the photo before the server is asked. A photo without an address has
    // nothing to be deleted by, so no request follows.
    await UploadQueue.takeBack(image)
    if (image.img_url) ApiClient.delete('/works/drafts_series_img/', { spu_id, key_name, img_url: image.img_url })
  }
  return (
    <PageScaffold bar={<CommonAppBar title="摄影服务草稿" />} scrolls>
      <TransferStatusView queue={UploadQueue} types={[taskType]} />
      <div className={styles.form}>
        {spu_id && <AddImageGridView images={images} onChanged={change} onDelete={remove} maxCount={6} />}
      </div>
    </PageScaffold>
  )
}
