/*
 * Collects a title and up to nine photos for a new work and hands them to the upload queue. The
 * photos stay in page state until publishing, which first asks the server for an id and then
 * passes it on with the title as the task's closing parameters.
 */
import { useState } from 'react'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { handOver } from '@/media/upload/handOver'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './forms.module.css'

export function WorkPage() {
  const [title, setTitle] = useState('湖边的下午')
  const [images, setImages] = useState<UploadedImage[]>([])
  const publish = async () => {
    // The id must exist before the upload task, which carries it. If the request fails, the title
    // and photos stay in place for another try.
    const { ok, data } = await ApiClient.get('/works/get_worksid/', {}, { toast: true })
    // Built before ok is checked, so a failed answer without data gives the text 'undefined' here.
    // It goes no further, as handOver runs only when ok is set.
    const work = { works_id: String(data), title }
    if (ok) await handOver({ taskType: 'uploadOpus', sourceItems: images, finishParams: work })
  }
  return (
    <PageScaffold
      bar={<CommonAppBar title="发布作品" />}
      bottom={
        <div className={styles.actions}>
          <StyledButton enabled={images.length > 0} onTap={publish}>
            发布
          </StyledButton>
        </div>
      }
      scrolls
    >
      <div className={styles.form}>
        <AppTextField value={title} onChange={setTitle} hint="标题" maximumLength={30} />
        <AddImageGridView images={images} onChanged={setImages} maxCount={9} />
      </div>
    </PageScaffold>
  )
}
