import { type ReactNode, useRef } from 'react'
import type { RecordBloc } from '@/core/bloc/RecordBloc'
import { DataState, TripleState } from '@/core/bloc/states'
import { PageFrame, type PageFrameProps } from './PageFrame'
import { PageStatusView } from './PageStatusView'
import { PullArea } from './PullArea'
import styles from './RecordPage.module.css'
import { useNetworkReturn } from './useNetworkReturn'
import { type PageLoad, usePageView } from './usePageView'

interface RecordPageProps<Data extends object, Key> extends PageLoad, PageFrameProps {
  bloc: RecordBloc<Data, Key>
  loadKey?: Key
  buildContent: (data: Data) => ReactNode
  /** Stands where a load brought nothing. */
  emptyText?: string
  /** The user may pull the page down to load anew. */
  isPullable?: boolean
}

/**
 * A page that shows one record: loads it, and shows that it is loading, has failed or is empty. What is there stays when it cannot
 * be loaded anew. A page with a list is a `RefreshListPage`.
 */
export function RecordPage<Data extends object, Key>(props: RecordPageProps<Data, Key>) {
  const { buildContent, emptyText, buildTopBar, backgroundColor, isPullable, ...source } = props
  const scroller = useRef<HTMLDivElement>(null)
  const { bloc, loadKey } = source
  const { view, load, reload } = usePageView(source)
  const { phase, state, content } = view
  const isShown = phase === 'content' && content instanceof DataState
  // A reload has failed, and the page shows the old record without saying so: load again when there is a network.
  useNetworkReturn(isShown && state instanceof TripleState && state, () => bloc.load(loadKey as Key))
  return (
    <PageFrame buildTopBar={buildTopBar} backgroundColor={backgroundColor}>
      {isShown ? (
        <div ref={scroller} className={styles.content}>
          {isPullable && <PullArea scroller={scroller} onRefresh={() => load()} />}
          {buildContent(content.data as Data)}
        </div>
      ) : (
        <PageStatusView view={view} emptyText={emptyText} onRetry={reload} />
      )}
    </PageFrame>
  )
}
