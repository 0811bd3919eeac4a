import type { ReactNode } from 'react'
import { DebouncedTapArea } from './DebouncedTapArea'
import styles from './TappableBox.module.css'

interface TappableBoxProps {
  /** Without it, the box takes no taps. */
  onTap?: () => void
  /** The id of the part that says what a tap opens. */
  labelId: string
  className?: string
  children: ReactNode
}

/** A row or a card that takes a tap and holds buttons of its own: its tap lies under them. */
export function TappableBox({ onTap, labelId, className = '', children }: TappableBoxProps) {
  return (
    <div className={`${styles.box} ${className}`}>
      {onTap && <DebouncedTapArea className={styles.tap} aria-labelledby={labelId} onTap={onTap} />}
      {children}
    </div>
  )
}
