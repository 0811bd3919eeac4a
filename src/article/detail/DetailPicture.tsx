import type { RefObject } from 'react'
import { useViewedPicture } from '@/media/browser/useViewedPicture'
import { ImageItem } from '@/models/ImageItem'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { WhenNear } from '@/ui/visual/WhenNear'
import styles from './DetailPicture.module.css'

/** A picture on the server or, in a preview, a photo of the phone. */
export type EntryPicture = ImageItem | AlbumAsset

interface DetailPictureProps {
  picture: EntryPicture
  /** Its place among the pictures of the entry. */
  place: number
  scroller: RefObject<HTMLElement | null>
  onTap: () => void
}

/** The width of the screen in the design. */
const width = 375

/** An uncropped picture across the page. Its space is reserved, and it loads lazily. */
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

/** A photo of the phone. It fills its container. */
export function PhonePicture({ picture }: { picture: AlbumAsset }) {
  const { address } = useViewedPicture(picture)
  return address ? <img src={address} alt="" className={styles.phone} /> : <SmallSpinner />
}
