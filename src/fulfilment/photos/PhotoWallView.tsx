/*
 * Shows an album below a header and lets the user switch between a wall of justified rows and a
 * list of large photos. Both layouts share one scroller with the header and the switch, and both
 * report a tap as a position in `photos`, which opens the preview there.
 */
import { type ReactNode, useRef, useState } from 'react'
import { openPicturePreview } from '@/media/browser/openPicturePreview'
import type { UploadedImage } from '@/models/UploadedImage'
import { type ViewMode, ViewModeSwitch } from '@/ui/controls/ViewModeSwitch'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { JustifiedPhotoRows } from '@/ui/visual/JustifiedPhotoRows'
import { ListLayout } from '@/ui/visual/ListLayout'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './PhotoWallView.module.css'

interface PhotoWallViewProps {
  photos: UploadedImage[]
  /** Above the photos, and scrolls with them. */
  header: ReactNode
  /** A tap on a large photo offers to save it. */
  downloadable: boolean
}

/** An album as a wall, or one large photo below the other. */
export function PhotoWallView({ photos, header, downloadable }: PhotoWallViewProps) {
  // Mode 0 is the wall, and any other value the list. The choice is local state, so it starts
  // again with the wall after a remount.
  const [mode, setMode] = useState<ViewMode>(0)
  const scroller = useRef<HTMLDivElement>(null)
  // The whole album goes to the preview, so the index must count from the first photo of `photos`
  // in either layout.
  const preview = (index: number) => openPicturePreview(photos, index, { downloadable })
  return (
    <div ref={scroller} className={styles.scroller}>
      {header}
      <div className={styles.switch}>
        <ViewModeSwitch value={mode} onChanged={setMode} firstLabel="照片墙" />
      </div>
      {mode === 0 ? (
        <JustifiedPhotoRows photos={photos} scroller={scroller} width={353} onTap={preview} />
      ) : (
        <ListLayout
          items={photos}
          scroller={scroller}
          buildItem={(photo, index) => <LargePhoto photo={photo} index={index} onTap={() => preview(index)} />}
        />
      )}
    </div>
  )
}

interface LargePhotoProps {
  photo: UploadedImage
  index: number
  onTap: () => void
}

function LargePhoto({ photo, index, onTap }: LargePhotoProps) {
  // The size comes from the photo's own data for a width of 375, so the image is given its place
  // before it has loaded.
  const { width, height } = photo.fitToScreenWidth(375)
  return (
    <DebouncedTapArea className={styles.large} aria-label={`第${index + 1}张照片`} onTap={onTap}>
      <NetworkImageView address={photo.img_url} imageType={QVImageType.nomal} width={width} height={height} />
    </DebouncedTapArea>
  )
}
