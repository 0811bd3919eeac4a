import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { pickImages } from '@/media/picker/pickImages'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { SquareGrid } from '@/media/picker/SquareGrid'
import { FileProgressBar } from '@/media/upload/FileProgressBar'
import type { UploadedImage } from '@/models/UploadedImage'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { recordKey } from '@/ui/visual/ListLayout'
import styles from './UploadMediaPickerGrid.module.css'

/** Files of one kind that a photographer sends for an order: photos, or a clip. */
export interface PhotoUploadSection {
  readonly type: 'image' | 'video'
  readonly title: string
  readonly addText: string
  /** The most items that can be picked. */
  readonly limit: number
  /** The length of a clip in seconds. Up to 50 % more is accepted. */
  readonly longest?: number
  readonly items: readonly UploadedImage[]
}

interface UploadMediaPickerGridProps {
  section: PhotoUploadSection
  /** Without it, nothing can be added or removed. */
  onChanged?: (items: UploadedImage[]) => void
  /** Called after a photo was marked, which is stored in its record. Without it, photos cannot be marked. */
  onSelected?: () => void
  /** How many items have been sent. Undefined while they are being picked. */
  uploadedCount?: number
}

export function UploadMediaPickerGrid({ section, onChanged, onSelected, uploadedCount }: UploadMediaPickerGridProps) {
  const { type, title, addText, limit, longest = 30, items } = section
  const isSending = uploadedCount !== undefined

  const pick = async () => {
    const picked = await pickImages(limit, { type, longest: 1.5 * longest, picked: assetsOf(items) })
    if (picked) onChanged?.(recordsFromAssets(picked, items))
  }
  const select = (image: UploadedImage, selected: boolean) => {
    image.selected = selected
    onSelected?.()
  }
  const buildTile = (index: number) => {
    const image = items[index] as UploadedImage
    return (
      <ImagePickTile
        key={recordKey(image)}
        image={image}
        onTap={onSelected ? undefined : () => openPicturePreview(image)}
        onDelete={onChanged && (() => onChanged(items.filter((other) => other !== image)))}
        onSelect={onSelected && select}
      >
        {isSending && <FileProgressBar image={image} />}
      </ImagePickTile>
    )
  }
  return (
    <section className={styles.section}>
      <header className={styles.header}>
        <div>
          <Text size={17}>{title}</Text>
          <Text size={17} weight="light">
            {isSending ? `已上传${uploadedCount}/${items.length}` : `已选${items.length}/${limit}`}
          </Text>
        </div>
        {onChanged && (
          <DebouncedTapArea data-small className={styles.add} onTap={pick}>
            {addText}
          </DebouncedTapArea>
        )}
      </header>
      <SquareGrid count={items.length} columns={4} gap={4} buildCell={buildTile} />
    </section>
  )
}
