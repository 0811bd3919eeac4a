import type { ReactNode } from 'react'
import type { BlocStateBase } from '@/core/bloc/AppBloc'
import styles from './BlocPage.module.css'
import { PageScaffold } from './PageScaffold'
import { PageStatusView } from './PageStatusView'
import { type PageLoad, usePageView } from './usePageView'

export interface PageFrameProps {
  /** Without one the view only fills its place: it is part of a page. */
  buildTopBar?: () => ReactNode
  backgroundColor?: string
}

interface BlocPageProps extends PageLoad, PageFrameProps {
  /** Gets the last state that brought content, and stays mounted behind a spinner or a failure. */
  buildContent: (state: BlocStateBase) => ReactNode
  /** Stands where a load brought nothing. */
  emptyText?: string
  /** See PageStatusView. */
  needsLogin?: boolean
}

/**
 * A page whose content comes from a state holder: loads it, and shows that it is loading, has failed or is empty.
 * A page with a list is a `RefreshListPage`.
 */
export function BlocPage(props: BlocPageProps) {
  const { buildContent, emptyText, needsLogin, buildTopBar, backgroundColor, ...source } = props
  const { view, reload } = usePageView(source)
  const isShown = view.phase === 'content'
  return (
    <PageFrame buildTopBar={buildTopBar} backgroundColor={backgroundColor}>
      {view.content && (
        <div className={styles.content} hidden={!isShown}>
          {buildContent(view.content)}
        </div>
      )}
      {!isShown && <PageStatusView view={view} emptyText={emptyText} needsLogin={needsLogin} onRetry={reload} />}
    </PageFrame>
  )
}

export function PageFrame({ buildTopBar, backgroundColor, children }: PageFrameProps & { children: ReactNode }) {
  const body = (
    <div className={styles.frame} style={{ backgroundColor }}>
      {children}
    </div>
  )
  return buildTopBar ? <PageScaffold bar={buildTopBar()}>{body}</PageScaffold> : body
}
