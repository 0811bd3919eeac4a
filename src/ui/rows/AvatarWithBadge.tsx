import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './AvatarWithBadge.module.css'

interface AvatarWithBadgeProps {
  /** As the server names it. */
  photo: string | undefined
  /** A score: two or three characters. */
  badge?: string
}

/** A person with a score at the corner of the picture. */
export function AvatarWithBadge({ photo, badge }: AvatarWithBadgeProps) {
  return (
    <span className={styles.avatar}>
      <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={48} />
      {badge && <span className={styles.badge}>{badge}</span>}
    </span>
  )
}
