import { AppImages } from '@/ui/AppImages'
import styles from './MapPin.module.css'

interface MapPinProps {
  /** Over the pin, in a bubble. */
  title?: string
  snippet?: string
}

/** The app's own pin. The element takes no room: its position is that of the pin's tip. */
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
