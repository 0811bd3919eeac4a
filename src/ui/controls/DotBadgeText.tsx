import styles from './DotBadgeText.module.css'

interface DotBadgeTextProps {
  children: string
  /** There is news behind this label. */
  hasDot?: boolean
}

/** The label of a tab or a section, with a dot for news. The dot takes no room. */
export function DotBadgeText({ children, hasDot = false }: DotBadgeTextProps) {
  return (
    <span className={styles.label}>
      {children}
      {hasDot && <i className={styles.dot} role="img" aria-label="有新消息" />}
    </span>
  )
}
