import type { ReactNode, Ref } from 'react'
import { colors } from '@/ui/colors'
import { rem } from '@/ui/rem'
import { useDebouncedTap } from '@/ui/visual/DebouncedTapArea'
import styles from './PillButton.module.css'

export interface PillLook {
  children: ReactNode
  /** In px of the design, like height and size. As wide as its text when left out. */
  width?: number
  height?: number
  /** Of the text. */
  size?: number
  color?: string
  /** White, with border and text in the colour. */
  outlined?: boolean
  className?: string
  ref?: Ref<HTMLButtonElement>
}

interface PillProps extends PillLook {
  onClick: () => void
  disabled?: boolean
  'aria-pressed'?: boolean
}

/** What all pill-shaped buttons look like. */
export function Pill(props: PillProps) {
  const { width, height = 30, size = 13, color, outlined, className = '', children, ...button } = props
  const fill = outlined ? { color } : { backgroundColor: color }
  // A fixed width may be tight: less padding leaves the text more room.
  const box = width && { width: rem(width), paddingInline: rem(2) }
  return (
    <button
      type="button"
      {...button}
      data-small
      className={`${styles.pill} ${className}`}
      style={{ ...fill, ...box, borderColor: color, height: rem(height), fontSize: rem(size) }}
    >
      <span className={styles.text}>{children}</span>
    </button>
  )
}

interface PillButtonProps extends PillLook {
  /** Without it, the pill takes no taps. */
  onTap?: () => void
}

/** The light button within rows and cards: 关注, 预约, +添加. */
export function PillButton({ onTap, color = colors.main, ...look }: PillButtonProps) {
  const tap = useDebouncedTap(onTap)
  return <Pill {...look} color={color} disabled={!onTap} onClick={() => tap()} />
}
