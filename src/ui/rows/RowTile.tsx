import { type ReactNode, useId } from 'react'
import { colors } from '@/ui/colors'
import { TappableBox } from '@/ui/visual/TappableBox'
import { RowLine } from './RowLine'
import styles from './RowTile.module.css'

interface RowTileProps {
  leading?: ReactNode
  /** As wide as there is room. */
  middle?: ReactNode
  trailing?: ReactNode
  /** For height, insets and colours. */
  className?: string
  onTap?: () => void
}

export function RowTile({ leading, middle, trailing, className = '', onTap }: RowTileProps) {
  const id = useId()
  return (
    <TappableBox className={`${styles.row} ${className}`} labelId={id} onTap={onTap}>
      {leading}
      <div id={id} className={styles.middle}>
        {middle}
      </div>
      {trailing}
    </TappableBox>
  )
}

interface InfoListTileProps extends Omit<RowTileProps, 'middle'> {
  title?: ReactNode
  /** An empty text keeps its line free. */
  subtitle?: ReactNode
}

/** A row of a list: a person, a conversation, a notice. */
export function InfoListTile({ title, subtitle, className = '', ...row }: InfoListTileProps) {
  const lines = (
    <>
      <RowLine size={14} color={colors.text}>
        {title}
      </RowLine>
      {subtitle !== undefined && (
        <RowLine size={12} color={colors.tertiary}>
          {subtitle}
        </RowLine>
      )}
    </>
  )
  return <RowTile {...row} className={`${styles.info} ${className}`} middle={lines} />
}
