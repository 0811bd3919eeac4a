import styles from './UnreadBadge.module.css'

/** An unread count, in full. Hidden at zero. */
export function UnreadBadge({ count }: { count: number }) {
  if (count < 1) return null
  return (
    <span className={styles.badge} data-single={count < 10 || undefined} role="status" aria-label={`${count}条未读`}>
      {count}
    </span>
  )
}
