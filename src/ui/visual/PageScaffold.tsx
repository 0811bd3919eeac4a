import type { ReactNode, RefObject } from 'react'
import styles from './PageScaffold.module.css'
import { useKeyboard } from './useKeyboard'

interface PageScaffoldProps {
  /** The bar at the top; it takes the safe area into account itself. */
  bar?: ReactNode
  /** What stays at the lower edge: a button, an input. It rises with the keyboard. */
  bottom?: ReactNode
  /** The body scrolls as a whole. Leave it out where the content scrolls by itself, as a list does. */
  scrolls?: boolean
  /** A ref to the body, for views that follow its scrolling. */
  body?: RefObject<HTMLElement | null>
  className?: string
  children: ReactNode
}

/** The frame of a page: bar, body, bottom bar, clear of notches and of the keyboard. */
export function PageScaffold({ bar, bottom, scrolls = false, body, className = '', children }: PageScaffoldProps) {
  const ref = useKeyboard()
  return (
    <div ref={ref} className={`${styles.page} ${className}`}>
      {bar}
      <main ref={body} className={scrolls ? styles.scrollingBody : styles.body}>
        {children}
      </main>
      {bottom && <footer className={styles.bottom}>{bottom}</footer>}
    </div>
  )
}
