import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './LabelValueRow.module.css'

interface LabelValueRowProps {
  label: string
  value?: ReactNode
  /** The font size of all texts in the row without one of their own. */
  size?: number
  /** Shows the copy icon after label and value. */
  onCopyTap?: () => void
  /** At the end of the row: a price, a link. */
  trailing?: ReactNode
  onTrailingTap?: () => void
  className?: string
}

/** A fact of an order: 订单编号：…, with an icon to copy it or something at the end of the row. */
export function LabelValueRow(props: LabelValueRowProps) {
  const { label, value, size = 15, onCopyTap, trailing, onTrailingTap, className = '' } = props
  return (
    <div className={`${styles.row} ${className}`} style={{ fontSize: rem(size) }}>
      <span className={value === undefined ? styles.value : styles.label}>{label}</span>
      {value !== undefined && <span className={styles.value}>{value}</span>}
      {onCopyTap && (
        <DebouncedTapArea className={styles.copy} data-small aria-label="复制" onTap={onCopyTap}>
          <img src={AppImages.copy} alt="" />
        </DebouncedTapArea>
      )}
      {trailing && (
        <DebouncedTapArea className={styles.trailing} data-small disabled={!onTrailingTap} onTap={onTrailingTap}>
          {trailing}
        </DebouncedTapArea>
      )}
    </div>
  )
}
