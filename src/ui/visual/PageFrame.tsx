import type { ReactNode } from 'react'
import styles from './PageFrame.module.css'
import { PageScaffold } from './PageScaffold'

export interface PageFrameProps {
  /** Without one the view only fills its place: it is part of a page. */
  buildTopBar?: () => ReactNode
  backgroundColor?: string
}

export function PageFrame({ buildTopBar, backgroundColor, children }: PageFrameProps & { children: ReactNode }) {
  const body = (
    <div className={styles.frame} style={{ backgroundColor }}>
      {children}
    </div>
  )
  return buildTopBar ? <PageScaffold bar={buildTopBar()}>{body}</PageScaffold> : body
}
