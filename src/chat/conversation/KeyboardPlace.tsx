import { type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './KeyboardPlace.module.css'

/** Before a keyboard has been seen, in pixels. */
const usualHeight = 260
/** The panel is so much lower than the keyboard. */
const difference = 46
/** A keyboard takes no longer to come or to go. */
const way = 500

/**
 * The place that a panel shares with the phone's keyboard. What stands above hardly moves when one follows the other: the panel has
 * what the keyboard leaves of the place.
 */
export function KeyboardPlace({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const [wasOpen, setWasOpen] = useState(isOpen)
  /** A field has, or had, the focus: the keyboard is on its way. */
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
