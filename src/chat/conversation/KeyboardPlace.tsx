import { type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './KeyboardPlace.module.css'

/** The height of the panel before a keyboard was measured, in pixels. */
const usualHeight = 260
/** How much lower the panel is than the keyboard. */
const difference = 46
/** In milliseconds: a keyboard opens or closes within this time. */
const way = 500

/**
 * The space that a panel shares with the phone's keyboard. While one replaces the other, the panel only takes the height that
 * the keyboard leaves free: so what is above hardly moves.
 */
export function KeyboardPlace({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const [wasOpen, setWasOpen] = useState(isOpen)
  /** A field has, or had, the focus: the keyboard is opening or closing. */
  const [isShared, setShared] = useState(false)
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen)
    setShared(document.activeElement?.matches('input, textarea') ?? false)
  }
  useEffect(() => {
    if (!isShared) return
    const timer = setTimeout(() => setShared(false), way)
    return () => clearTimeout(timer)
  }, [isShared])

  const { keyboardHeight } = ScreenMetrics
  const height = keyboardHeight ? keyboardHeight - difference : usualHeight
  return (
    <div
      className={styles.place}
      style={{ '--full': `${height}px` } as CSSProperties}
      data-open={isOpen || isShared || undefined}
      data-shared={isShared || undefined}
      inert={!isOpen}
    >
      {children}
    </div>
  )
}
