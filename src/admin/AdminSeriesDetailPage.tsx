/*
 * Loads a series by its id and shows its pictures by section, each with a way to delete it.
 * Deleted pictures are remembered on the page and filtered out, so no new load is needed. Deleting
 * the whole series closes the page. Both ways of deleting, and going back, use the same event to
 * tell other pages that the series has changed.
 */
import { useState } from 'react'
import { partTitles, type SeriesSection } from '@/agreed/seriesParts'
import { useOwned } from '@/core/bloc/useBloc'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { RecordPage } from '@/ui/visual/RecordPage'
import { SeriesPageBloc, type SeriesPageData } from '@/works/SeriesPageBloc'
import styles from './AdminSeriesDetailPage.module.css'
import { DeleteAction } from './DeleteAction'
import { deletePicture } from './deletePicture'
import { PictureToDelete } from './PictureToDelete'
import { runStaffAction } from './runStaffAction'

/**
 * The record type demands a heading for each section, so a new section without one fails to
 * compile. The cover's heading is set last and wins over one from the shared titles.
 */
const headings: Record<SeriesSection, string> = { ...partTitles, cover: '封面' }

/** The pictures of a user's series, which staff may delete, one by one or with the series. */
export function AdminSeriesDetailPage({ spu_id }: { spu_id: string | undefined }) {
  const bloc = useOwned(() => new SeriesPageBloc())
  const remove = () =>
    runStaffAction({
      question: '是否删除该摄影服务?',
      confirmText: '删除',
      send: () => ApiClient.delete('/works/violation_delete/', { vio_type: 'series', spu_id }),
      done: '摄影服务删除成功',
      failed: '摄影服务删除失败,请重试',
      event: new SeriesChangedEvent(),
      closesPage: true,
    })
  // Fires the event on each tap on the back button, even if nothing was deleted, and before the
  // page is popped.
  const leave = () => {
    eventBus.fire(new SeriesChangedEvent())
    navigator.pop()
  }
  return (
    <RecordPage
      bloc={bloc}
      loadKey={spu_id}
      buildTopBar={() => <CommonAppBar title="摄影服务详情" onBack={leave} actions={<DeleteAction onTap={remove} />} />}
      emptyText="此摄影服务已删除"
      buildContent={({ images }) => <Sections images={images} />}
    />
  )
}

function Sections({ images }: Pick<SeriesPageData, 'images'>) {
  // Holds the picture objects themselves, not their addresses. Each deletion adds to the latest
  // state, so two that finish shortly after each other both count.
  const [deleted, setDeleted] = useState<UploadedImage[]>([])
  return (
    <div className={styles.sections}>
      {Object.entries(images).map(([section, pictures]) => {
        // Compares by identity, which holds as long as the images come from the same load. If the
        // second of three pictures is deleted, the third moves to index 1, is labelled 2 and opens
        // as the second in the preview, which gets this same shortened list.
        const left = pictures.filter((picture) => !deleted.includes(picture))
        // A section keeps its heading even when all its pictures are gone.
        return (
          <section key={section}>
            <h2>{headings[section as SeriesSection]}</h2>
            {left.map((picture, index) => (
              <PictureToDelete
                key={picture.img_url}
                onDelete={() =>
                  deletePicture(picture.img_url, new SeriesChangedEvent(), () =>
                    setDeleted((before) => [...before, picture]),
                  )
                }
              >
                <DebouncedTapArea
                  aria-label={`${headings[section as SeriesSection]}${index + 1}`}
                  onTap={() => openPicturePreview(left, index)}
                >
                  <NetworkImageView
                    address={picture.img_url}
                    imageType={QVImageType.nomal}
                    {...picture.fitToScreenWidth(367)}
                  />
                </DebouncedTapArea>
              </PictureToDelete>
            ))}
          </section>
        )
      })}
    </div>
  )
}
