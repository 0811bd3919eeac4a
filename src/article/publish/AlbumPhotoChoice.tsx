import type { RefObject } from 'react'
import { most } from '@/agreed/limits'
import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { UploadedImage } from '@/models/UploadedImage'
import { WhenNear } from '@/ui/visual/WhenNear'
import styles from './AlbumPhotoChoice.module.css'

interface AlbumPhotoChoiceProps {
  photos: readonly UploadedImage[]
  /** The addresses of marked photos: they stay valid when the album loads later. */
  chosen: readonly string[]
  /** The element that scrolls: photos of a long album load lazily. */
  scroller: RefObject<HTMLElement | null>
  onChange: (chosen: string[]) => void
}

/** Lets the user choose among the photos of an order. */
export function AlbumPhotoChoice({ photos, chosen, scroller, onChange }: AlbumPhotoChoiceProps) {
  const mark = ({ img_url = '' }: UploadedImage, isMarked: boolean) => {
    const others = chosen.filter((address) => address !== img_url)
    // Keep the order of the album, in which readers will see them. Photos that are not loaded yet stay marked.
    const place = (address: string) => photos.findIndex((photo) => photo.img_url === address)
    onChange(isMarked ? [...others, img_url].sort((one, other) => place(one) - place(other)) : others)
  }
  return (
    <div className={styles.grid}>
      {photos.map((photo) => {
        const selected = chosen.includes(photo.img_url ?? '')
        return (
          <WhenNear key={photo.img_url} scroller={scroller} className={styles.place}>
            <ImagePickTile
              image={UploadedImage.of({ img_url: photo.img_url, name: photo.name, selected })}
              onSelect={mark}
              maxSelectable={most.pictures}
              countSelected={() => chosen.length}
            />
          </WhenNear>
        )
      })}
    </div>
  )
}
