import { useViewedPicture, type ViewedPicture } from './useViewedPicture'
import { ViewerFailure } from './ViewerFailure'
import styles from './ZoomableImage.module.css'

interface ZoomableImageProps {
  picture: ViewedPicture
  alt?: string
}

/** A picture in full size, as a page of a `ZoomablePager`: whole at first, then as fingers zoom and move it. */
export function ZoomableImage({ picture, alt = '图片' }: ZoomableImageProps) {
  const { address, share = 0, hasFailed, fail, retry } = useViewedPicture(picture)
  return (
    <div className={styles.frame}>
      {hasFailed ? (
        <ViewerFailure text="Failed to load image" onRetry={retry} />
      ) : address ? (
        <img src={address} alt={alt} className={styles.picture} draggable={false} onError={fail} />
      ) : (
        <svg viewBox="-10 -10 20 20" className={styles.progress} role="img" aria-label="加载中">
          <circle r="9" />
          <circle r="9" pathLength="100" strokeDasharray={`${share * 100} 100`} />
        </svg>
      )}
    </div>
  )
}
