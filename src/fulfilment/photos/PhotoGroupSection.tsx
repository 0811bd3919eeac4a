import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { SquareGrid } from '@/media/picker/SquareGrid'
import type { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { recordKey } from '@/ui/visual/ListLayout'
import styles from './PhotoGroupSection.module.css'
import { VideoHighlightTile } from './VideoHighlightTile'

interface PhotoGroupSectionProps {
  title: string
  /** Photos, or clips. */
  items: readonly (UploadedImage | VideoInfo)[]
  /** Photos in one column, not in three. */
  singleColumn?: boolean
  /** Opens the album. Without it, the title takes no taps. */
  onTitleTap?: () => void
  onPhotoTap: (index: number) => void
  /** With it, each item can be deleted. */
  onDelete?: (item: UploadedImage | VideoInfo) => void
}

/** What a photographer has delivered for an order: its photos, or its clips. */
export function PhotoGroupSection(props: PhotoGroupSectionProps) {
  const { title, items, singleColumn = false, onTitleTap, onPhotoTap, onDelete } = props
  const clips = items.filter((item) => item instanceof VideoInfo)
  const photos = items.filter((item) => !(item instanceof VideoInfo))
  const buildPhoto = (index: number) => {
    const photo = photos[index] as UploadedImage
    return (
      <ImagePickTile
        key={recordKey(photo)}
        image={photo}
        size={singleColumn ? 500 : 150}
        onTap={() => onPhotoTap(index)}
        onDelete={onDelete}
      />
    )
  }
  return (
    <section className={styles.section}>
      <DebouncedTapArea className={styles.title} disabled={!onTitleTap} onTap={onTitleTap}>
        {title}
        {onTitleTap && <img src={AppImages.rightArrow} alt="" />}
      </DebouncedTapArea>
      {photos.length > 0 && (
        <SquareGrid count={photos.length} columns={singleColumn ? 1 : 3} gap={5} buildCell={buildPhoto} />
      )}
      {clips.map((clip) => (
        <VideoHighlightTile key={recordKey(clip)} clip={clip} onDelete={onDelete} />
      ))}
    </section>
  )
}
