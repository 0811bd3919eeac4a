import { rem } from '@/ui/rem'
import styles from './PlaySign.module.css'

/** Marks a picture as the preview of a clip. The size is in px of the design. */
export const PlaySign = ({ size }: { size: number }) => (
  <svg viewBox="0 0 24 24" className={styles.sign} style={{ width: rem(size), height: rem(size) }} aria-hidden="true">
    <circle cx="12" cy="12" r="10" />
    <path d="m10 7.5 6 4.5-6 4.5Z" />
  </svg>
)
