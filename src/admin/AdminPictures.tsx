import { openPicturePreview } from '@/media/browser/openPicturePreview'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './AdminPictures.module.css'

interface AdminPicturesProps {
  title: string
  addresses: string[]
  /** One below the other, as wide as the page. */
  isLarge?: boolean
}

/** The pictures of an application or a feedback. A tap opens one in full. */
export const AdminPictures = ({ title, addresses, isLarge }: AdminPicturesProps) => (
  <section className={styles.pictures}>
    <h2>{title}</h2>
    <div className={styles.grid} data-large={isLarge || undefined}>
      {addresses.map((address, index) => (
        <DebouncedTapArea
          key={address}
          className={styles.picture}
          aria-label={`${title}${index + 1}`}
          onTap={() => openPicturePreview(addresses, index)}
        >
          <NetworkImageView address={address} imageType={QVImageType.nomal_512} />
        </DebouncedTapArea>
      ))}
    </div>
  </section>
)
