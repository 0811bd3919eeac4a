import type { CSSProperties, ReactNode } from 'react'
import { rem } from './rem'
import styles from './Text.module.css'

export interface TextProps {
  children?: ReactNode
  /** In px of the design; that of its surroundings otherwise. */
  size?: number
  color?: string
  weight?: 'light' | 'regular' | 'medium' | 'bold' | 'heavy'
  /** A longer text ends in an ellipsis. */
  lines?: number
  align?: CSSProperties['textAlign']
  /** As a multiple of the size. */
  lineHeight?: number
  lineThrough?: boolean
  className?: string
}

/** A text of the app. Line breaks in it are kept. */
export function Text({ children, size, color, weight, lines, align, lineHeight, lineThrough, className }: TextProps) {
  const style: CSSProperties = {
    color,
    lineHeight,
    textAlign: align,
    fontSize: size && rem(size),
    fontWeight: weight && `var(--weight-${weight})`,
    textDecoration: lineThrough ? 'line-through' : undefined,
    WebkitLineClamp: lines,
  }
  const names = [styles.text, lines && styles.clamped, className].filter(Boolean).join(' ')
  return (
    <span className={names} style={style}>
      {children}
    </span>
  )
}
