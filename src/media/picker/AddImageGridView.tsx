import { useLatest } from '@/core/useLatest'
import type { UploadedImage } from '@/models/UploadedImage'
import { closeKeyboard } from '@/platform/closeKeyboard'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { recordKey } from '@/ui/visual/ListLayout'
import { ImagePickTile } from './ImagePickTile'
import styles from './ImagePickTile.module.css'
import { pickImages } from './pickImages'
import { assetsOf, recordsFromAssets } from './recordsFromAssets'

interface AddImageGridViewProps {
  /** The form's own list. */
  images: readonly UploadedImage[]
  /** Without it, the pictures are only shown. */
  onChanged?: (images: UploadedImage[]) => void
  /** Called for each removed picture, also for one that was unchecked in the picker, before the list changes. */
  onDelete?: (image: UploadedImage) => void
  maxCount: number
  columns?: number
  /** Between the tiles, in px of the design. */
  spacing?: number
  /** The picker only adds pictures. Else it opens with the earlier selection, which the user can change. */
  appends?: boolean
  /** For private photos, such as evidence for an appeal: those that are imported here are offered in no other picker. */
  isPrivate?: boolean
}

/**
 * The pictures of a form, and a tile that picks more. `assetsOf(images)` are the files to send.
 *
 *     const [images, setImages] = useState<UploadedImage[]>([])
 *     <AddImageGridView images={images} onChanged={setImages} maxCount={9} />
 */
export function AddImageGridView(props: AddImageGridViewProps) {
  const { images, onChanged, onDelete, maxCount, columns = 3, spacing = 10, isPrivate, appends = isPrivate } = props

  const kept = appends ? images : images.filter(({ pickedAsset }) => !pickedAsset)
  /** Changes the present list: uploads that go on after a restart may have come into it while the picker was open. */
  const take = useLatest((picked: readonly AlbumAsset[]) => {
    const next = new Set([...kept, ...recordsFromAssets(picked, images)])
    for (const image of images) if (!next.has(image)) onDelete?.(image)
    onChanged?.([...next])
  })
  const pick = async () => {
    closeKeyboard()
    const picked = await pickImages(maxCount - kept.length, {
      picked: appends ? [] : assetsOf(images),
      withholds: isPrivate ? 'brought' : undefined,
    })
    // Undefined: the user has cancelled, and the list stays as it was.
    if (picked) take(picked)
  }
  const remove = (image: UploadedImage) => {
    onDelete?.(image)
    onChanged?.(images.filter((other) => other !== image))
  }

  return (
    <div style={{ display: 'grid', gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gap: rem(spacing) }}>
      {images.map((image) => (
        <ImagePickTile key={recordKey(image)} image={image} size={200} onDelete={onChanged && remove} />
      ))}
      {onChanged && images.length < maxCount && (
        <div className={styles.tile}>
          <DebouncedTapArea className={styles.picture} aria-label="添加图片" onTap={pick}>
            <img src={AppImages.addImage} alt="" />
          </DebouncedTapArea>
        </div>
      )}
    </div>
  )
}
