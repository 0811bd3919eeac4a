import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './AvatarWithBadge.module.css'

interface AvatarWithBadgeProps {
  /** A path from the server. */
  photo: string | undefined
  /** A score: two or three characters. */
  badge?: string
}

/** The avatar of a user, with a score at its corner. */
export function AvatarWithBadge({ photo, badge }: AvatarWithBadgeProps) {
  return (
    <span className={styles.avatar}>
      <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={48} />
      {badge && <span className={styles.badge}>{badge}</span>}
    </span>
  )
}
