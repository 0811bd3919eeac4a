import { serverBaseUrl } from '@/net/ServerConfig'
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
      <img src={serverBaseUrl(`${photo}_60x60`)} alt="" />
      {badge && <span className={styles.badge}>{badge}</span>}
    </span>
  )
}
