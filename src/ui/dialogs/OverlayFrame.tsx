import { type CSSProperties, type KeyboardEvent, type MouseEvent, type ReactNode, useEffect } from 'react'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { hasKeyboard } from '@/ui/visual/keyboardGone'
import { useKeyboard } from '@/ui/visual/useKeyboard'
import styles from './OverlayFrame.module.css'

export interface FrameOptions {
  /** What a screen reader calls it. */
  label?: string
  /** The colour over the app below. */
  scrim?: string
  /** Which taps close it: those beside its content, or all that hit no button, link or field. */
  closesOnTap?: 'outside' | 'anywhere'
}

interface OverlayFrameProps extends FrameOptions {
  close: () => void
  onEscape: () => void
  children: ReactNode
}

const controls = 'a, button, input, textarea, select, label'

/** What all dialogs and sheets have around them: the scrim, the focus, and closing by a tap or Escape. */
export function OverlayFrame({ label, scrim, closesOnTap, close, onEscape, children }: OverlayFrameProps) {
  const ref = useKeyboard()

  useEffect(() => {
    // A field inside may have the focus already.
    if (!ref.current?.contains(document.activeElement)) ref.current?.focus({ preventScroll: true })
  }, [ref])

  const tap = ({ target, currentTarget }: MouseEvent) => {
    const isPassivePart = closesOnTap === 'anywhere' && target instanceof Element && !target.closest(controls)
    if (!closesOnTap || (target !== currentTarget && !isPassivePart)) return
    // With the keyboard open, the tap may be meant for that. To close the dialog would delete what was typed.
    if (hasKeyboard(currentTarget)) closeKeyboard()
    else close()
  }
  const pressKey = ({ key }: KeyboardEvent) => {
    if (key === 'Escape') onEscape()
  }

  return (
    <div
      ref={ref}
      role="dialog"
      aria-modal="true"
      aria-label={label}
      tabIndex={-1}
      className={styles.frame}
      style={{ '--scrim': scrim } as CSSProperties}
      onClick={tap}
      onKeyDown={pressKey}
    >
      {children}
    </div>
  )
}
