import type { ReactNode } from 'react'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import styles from './NoticeRow.module.css'

interface NoticeRowProps {
  leading: ReactNode
  title: ReactNode
  time?: string
  /** Of the time. */
  timeSize?: number
  readflag?: number
  /** In place of the mark of what is new. */
  trailing?: ReactNode
  onTap?: () => void
  children?: ReactNode
}

/** A notice as tall as its words: who or what, when, and what else there is to say. */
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
      // Its place stays free, or the words would break anew once they are read.
      trailing={trailing ?? (readflag === 1 ? <span className={styles.place} /> : <UnreadDot />)}
      onTap={onTap}
    />
  )
}

export const UnreadDot = () => <span className={`${styles.place} ${styles.dot}`} role="status" aria-label="未读" />
