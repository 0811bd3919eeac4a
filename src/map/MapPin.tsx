import { AppImages } from '@/ui/AppImages'
import styles from './MapPin.module.css'

interface MapPinProps {
  /** Over the pin, in a bubble. */
  title?: string
  snippet?: string
}

/** The app's own pin. Its tip is where the element is: it takes no room itself. */
export function MapPin({ title, snippet }: MapPinProps) {
  return (
    <span className={styles.place}>
      <img src={AppImages.assemblePoint} alt="" className={styles.pin} />
      {(title || snippet) && (
        <span className={styles.bubble}>
          {title && <strong>{title}</strong>}
          {snippet && <span>{snippet}</span>}
        </span>
      )}
    </span>
  )
}
