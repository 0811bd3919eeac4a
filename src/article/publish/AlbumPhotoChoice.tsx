import { ImagePickTile } from '@/media/picker/ImagePickTile'
import { UploadedImage } from '@/models/UploadedImage'
import styles from './AlbumPhotoChoice.module.css'

const most = 9

interface AlbumPhotoChoiceProps {
  photos: readonly UploadedImage[]
  /** Their addresses: so marks hold when the album arrives late. */
  chosen: readonly string[]
  onChange: (chosen: string[]) => void
}

/** Lets somebody choose among the photos of an order. */
export function AlbumPhotoChoice({ photos, chosen, onChange }: AlbumPhotoChoiceProps) {
  const mark = ({ img_url = '' }: UploadedImage, isMarked: boolean) => {
    const others = chosen.filter((address) => address !== img_url)
    // In the order of the album, as readers will see them.
    const marked = isMarked ? [...others, img_url] : others
    onChange(photos.flatMap((photo) => (photo.img_url && marked.includes(photo.img_url) ? photo.img_url : [])))
  }
  return (
    <div className={styles.grid}>
      {photos.map((photo) => {
        const selected = chosen.includes(photo.img_url ?? '')
        return (
          <ImagePickTile
            key={photo.img_url}
            image={UploadedImage.of({ img_url: photo.img_url, name: photo.name, selected })}
            onSelect={mark}
            maxSelectable={most}
            countSelected={() => chosen.length}
          />
        )
      })}
    </div>
  )
}
