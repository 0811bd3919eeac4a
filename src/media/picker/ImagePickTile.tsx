import type { ReactNode } from 'react'
import { useRedraw } from '@/core/useRedraw'
import type { UploadedImage } from '@/models/UploadedImage'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { FilePicture } from '@/ui/visual/FilePicture'
import { NetworkImageView, networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './ImagePickTile.module.css'
import { PickerThumbnail } from './PickerThumbnail'
import { PlaySign } from './PlaySign'

/** What can happen to a tile. The owner keeps the list and the records; the tile changes neither. */
interface PhotoActionListener {
  onTap?: (image: UploadedImage) => void
  /** With it, the tile has a button to delete the picture. */
  onDelete?: (image: UploadedImage) => void
  /** With it, the tile has a selection mark. The owner writes the value into the record. */
  onSelect?: (image: UploadedImage, selected: boolean) => void
}

interface ImagePickTileProps extends PhotoActionListener {
  image: UploadedImage
  /** Of a picture on the server, in px of the design. */
  size?: number
  /** Share of the screen's width, for a photo of the phone that is shown larger than in an album. */
  share?: number
  /** Shows the whole picture with margins, instead of cropping it to a square. */
  whole?: boolean
  /** Lies over the picture. */
  children?: ReactNode
  maxSelectable?: number
  /** How many are marked already: called before one more is. */
  countSelected?: () => number
}

/** One picture of a grid, wherever it lies. Without `onTap`, a tap on the picture sets the mark, too. */
export function ImagePickTile({ image, size = 150, share, whole, children, ...actions }: ImagePickTileProps) {
  const { onTap, onDelete, onSelect, maxSelectable = Number.POSITIVE_INFINITY, countSelected } = actions
  const redraw = useRedraw()
  const toggle = () => {
    if (!image.selected && countSelected && countSelected() >= maxSelectable) {
      showToast(`最多可选${maxSelectable}张图片`)
      return
    }
    onSelect?.(image, !image.selected)
    redraw()
  }
  const name = image.name || '图片'
  return (
    <div className={styles.tile}>
      {onTap ? (
        <DebouncedTapArea className={styles.picture} aria-label={name} onTap={() => onTap(image)}>
          <Picture image={image} size={size} share={share} whole={whole} />
        </DebouncedTapArea>
      ) : (
        <button type="button" className={styles.picture} aria-label={name} disabled={!onSelect} onClick={toggle}>
          <Picture image={image} size={size} share={share} whole={whole} />
        </button>
      )}
      {children}
      {onDelete && (
        <DebouncedTapArea className={styles.delete} aria-label={`删除 ${name}`} onTap={() => onDelete(image)}>
          <img src={AppImages.delete} alt="" />
        </DebouncedTapArea>
      )}
      {onSelect && (
        <button
          type="button"
          className={styles.mark}
          aria-label={`选择 ${name}`}
          aria-pressed={image.selected}
          onClick={toggle}
        >
          <img src={image.selected ? AppImages.radioSelect : AppImages.radioUnselected} alt="" />
        </button>
      )}
    </div>
  )
}

function Picture({ image, size, share, whole }: Pick<ImagePickTileProps, 'image' | 'size' | 'share' | 'whole'>) {
  const { pickedAsset, img_url, localFile } = image
  if (pickedAsset) {
    return (
      <>
        <PickerThumbnail asset={pickedAsset} share={share} />
        {pickedAsset.kind === 'video' && <PlaySign size={30} />}
      </>
    )
  }
  if (img_url) {
    const imageType = QVImageType.nomal
    const address = networkImageAddress(img_url, imageType, size)
    return <NetworkImageView address={address} imageType={imageType} fit={whole ? 'contain' : 'cover'} />
  }
  return localFile ? <FilePicture file={localFile} alt="" /> : null
}
