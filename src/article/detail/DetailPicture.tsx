import type { RefObject } from 'react'
import { useViewedPicture } from '@/media/browser/useViewedPicture'
import { ImageItem } from '@/models/ImageItem'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { WhenNear } from '@/ui/visual/WhenNear'
import styles from './DetailPicture.module.css'

/** On the server, or on the phone of whoever is still writing. */
export type EntryPicture = ImageItem | AlbumAsset

interface DetailPictureProps {
  picture: EntryPicture
  /** Its place among the pictures of the entry. */
  place: number
  scroller: RefObject<HTMLElement | null>
  onTap: () => void
}

/** That of the design. */
const width = 375

/** A picture across the page, uncut. Its place is kept, and what nobody scrolls to loads nothing. */
export function DetailPicture({ picture, place, scroller, onTap }: DetailPictureProps) {
  const ratio = picture.width && picture.height ? picture.width / picture.height : 1
  return (
    <DebouncedTapArea
      className={styles.picture}
      style={{ aspectRatio: ratio }}
      aria-label={`第${place + 1}张照片`}
      onTap={onTap}
    >
      <WhenNear scroller={scroller} className={styles.place}>
        {picture instanceof ImageItem ? (
          <NetworkImageView
            address={picture.img_url}
            imageType={QVImageType.nomal}
            width={width}
            height={width / ratio}
          />
        ) : (
          <PhonePicture picture={picture} />
        )}
      </WhenNear>
    </DebouncedTapArea>
  )
}

/** A photo of the library, over all of its place. */
export function PhonePicture({ picture }: { picture: AlbumAsset }) {
  const { address } = useViewedPicture(picture)
  return address ? <img src={address} alt="" className={styles.phone} /> : <SmallSpinner />
}
