import type { ReactNode } from 'react'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import styles from './NoticeRow.module.css'

interface NoticeRowProps {
  leading: ReactNode
  title: ReactNode
  time?: string
  /** The font size of the time. */
  timeSize?: number
  readflag?: number
  /** In place of the unread dot. */
  trailing?: ReactNode
  onTap?: () => void
  children?: ReactNode
}

/** A row that is as tall as the texts of its notice. */
export function NoticeRow({
  leading,
  title,
  time,
  timeSize = 11,
  readflag,
  trailing,
  onTap,
  children,
}: NoticeRowProps) {
  return (
    <RowTile
      className={styles.row}
      leading={leading}
      middle={
        <>
          {title}
          <Text size={timeSize} color={colors.faint}>
            {time}
          </Text>
          {children}
        </>
      }
      // The place of the dot stays free: else the text would wrap differently once the notice is read.
      trailing={trailing ?? (readflag === 1 ? <span className={styles.place} /> : <UnreadDot />)}
      onTap={onTap}
    />
  )
}

export const UnreadDot = () => <span className={`${styles.place} ${styles.dot}`} role="status" aria-label="未读" />
