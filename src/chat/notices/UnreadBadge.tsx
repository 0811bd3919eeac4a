import styles from './UnreadBadge.module.css'

/** How much is new, in full. Nothing where nothing is. */
export function UnreadBadge({ count }: { count: number }) {
  if (count < 1) return null
  return (
    <span className={styles.badge} data-single={count < 10 || undefined} role="status" aria-label={`${count}条未读`}>
      {count}
    </span>
  )
}
