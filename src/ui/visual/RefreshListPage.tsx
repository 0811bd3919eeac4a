import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { scrollToStart } from './CollapsingTabs'
import { type GridDelegate, GridLayout } from './GridLayout'
import { ListLayout } from './ListLayout'
import { PageFrame, type PageFrameProps } from './PageFrame'
import { PageStatusView } from './PageStatusView'
import { PullArea } from './PullArea'
import type { PageView } from './pageView'
import styles from './RefreshListPage.module.css'
import { useNetworkReturn } from './useNetworkReturn'
import { screensLeft, useNextPage } from './useNextPage'
import { type PageLoad, usePageView } from './usePageView'
import { WaterfallLayout } from './WaterfallLayout'

/** How the entries are laid out. For anything else a page has `buildContent`. */
export enum QVScrollViewType {
  grid,
  list,
  waterfall,
}

interface RefreshListPageProps<Item> extends PageLoad, PageFrameProps, ListEndProps {
  bloc: PagedListBloc<Item>
  buildItem?: (item: Item, index: number) => ReactNode
  scrollViewType?: QVScrollViewType
  gridDelegate?: GridDelegate
  /** `mayGrow`: another page will load when the end is near. */
  buildContent?: (items: Item[], scroller: RefObject<HTMLElement | null>, mayGrow: boolean) => ReactNode
  /**
   * Stands above the entries, or above the message in their place. A function gets all loaded entries, also those that `isShown`
   * hides, and undefined until an answer tells whether there are any.
   */
  header?: ReactNode | ((items: Item[] | undefined) => ReactNode)
  /** Filters the loaded entries on the phone. When it hides some of a list in pages, all other pages are fetched, too. */
  isShown?: (item: Item) => boolean
  /** The value that `isShown` depends on. When it changes, the list goes back to its top, as with another `loadKey`. */
  choice?: unknown
  /** Around the entries: insets, a background. */
  className?: string
  emptyText?: ReactNode
  /** See PageStatusView. */
  retryText?: () => string | undefined
  /** See PageStatusView. */
  needsLogin?: boolean
  /**
   * Scrolls in place of the list itself: for a page whose header, tabs and lists scroll as one. Its parent has to clip it,
   * for it moves when it is pulled.
   */
  scroller?: RefObject<HTMLElement | null>
  /**
   * Loads in place of `bloc.load` when the list is pulled down and, without `loadData`, when it opens. Resolves when the
   * holder has answered.
   */
  onRefresh?: () => Promise<unknown>
  /** Called when the list is pulled down: what the page shows above it may be old, too. */
  onPulled?: () => void
  pullDownEnabled?: boolean
  pullUpEnabled?: boolean
}

/**
 * A list with its first load, pull to refresh, infinite scrolling, and a message when there is nothing to show.
 *
 *     const bloc = useOwned(() => new PagedListBloc(new WorksApi(), '/usr/works_show/', { idOf: (work) => work.id }))
 *     <RefreshListPage bloc={bloc} loadKey={username} buildItem={(work) => <WorkRow work={work} />} />
 */
export function RefreshListPage<Item>(props: RefreshListPageProps<Item>) {
  const { bloc, header, isShown, choice, className = '', onRefresh } = props
  const { pullDownEnabled = true, pullUpEnabled = true } = props
  const own = useRef<HTMLDivElement>(null)
  const scroller = props.scroller ?? own
  const { view, load, loadNext, reload } = usePageView({ ...props, loadData: props.loadData ?? onRefresh })
  const { next } = view
  const loaded = view.items as Item[]
  const items = isShown ? loaded.filter(isShown) : loaded
  const loadMore = () => loadNext(() => bloc.loadMore())
  useFurtherPages(items.length < loaded.length && pullUpEnabled && next === 'idle', view.state, loadMore)
  const isBare = view.phase === 'content' && isShown !== undefined && items.length === 0
  const phase = isBare ? phaseOfBareList[pullUpEnabled ? next : 'noMore'] : view.phase
  const retry = () => reload(isBare ? loadMore : undefined)
  useNetworkReturn(isBare && phase === 'failed' && view, retry)
  const isKnown = loaded.length > 0 || view.phase === 'content' || view.phase === 'empty'
  const question = JSON.stringify([props.loadKey, choice])
  const answered = useRef(question)
  useLayoutEffect(() => {
    // The browser would otherwise return to the old scroll position as soon as the new list is long enough.
    if (answered.current !== question) scrollToStart(scroller.current)
    answered.current = question
  })
  const isSettled = phase !== 'waiting' && phase !== 'loading'

  const pull = () => {
    props.onPulled?.()
    return load(onRefresh)
  }

  const list = (
    <PagedRefreshView
      scroller={scroller}
      onRefresh={pullDownEnabled && isSettled ? pull : undefined}
      onLoadMore={pullUpEnabled && phase === 'content' ? loadMore : undefined}
      next={next}
      noMoreText={props.noMoreText}
      noMoreView={props.noMoreView ?? (items.length === 0 ? null : undefined)}
    >
      {typeof header === 'function' ? header(isKnown ? loaded : undefined) : header}
      {phase === 'content' ? (
        <div className={`${styles.entries} ${className}`}>
          {layOut(props, items, scroller, pullUpEnabled && next === 'idle')}
        </div>
      ) : (
        <PageStatusView
          view={{ ...view, phase }}
          emptyText={props.emptyText}
          retryText={props.retryText}
          needsLogin={props.needsLogin}
          onRetry={retry}
        />
      )}
    </PagedRefreshView>
  )
  if (props.scroller) return list
  return (
    <PageFrame buildTopBar={props.buildTopBar} backgroundColor={props.backgroundColor}>
      <div ref={own} className={styles.scroller}>
        {list}
      </div>
    </PageFrame>
  )
}

/** What stands in place of the entries when `isShown` hides all that are loaded: the others may fit. */
const phaseOfBareList = { idle: 'loading', failed: 'failed', noMore: 'empty' } as const

/** Fetches page after page while `isWanted`. `state` is the last answer. */
function useFurtherPages(isWanted: boolean, state: unknown, loadMore: () => unknown) {
  const look = useEffectEvent(loadMore)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each answer leads to the next page
  useEffect(() => {
    if (isWanted) look()
  }, [isWanted, state])
}

function layOut<Item>(
  { bloc, buildItem, buildContent, scrollViewType, gridDelegate }: RefreshListPageProps<Item>,
  items: Item[],
  scroller: RefObject<HTMLElement | null>,
  mayGrow: boolean,
) {
  if (buildContent) return buildContent(items, scroller, mayGrow)
  if (!buildItem) return null
  const entries = { items, buildItem, scroller, keyOf: bloc.keyOf }
  if (scrollViewType === QVScrollViewType.grid) return <GridLayout {...entries} {...gridDelegate} />
  if (scrollViewType === QVScrollViewType.waterfall) return <WaterfallLayout {...entries} />
  return <ListLayout {...entries} />
}

interface PagedRefreshViewProps extends ListEndProps {
  scroller: RefObject<HTMLElement | null>
  /** Called when it is pulled down. Resolves with false when it failed. */
  onRefresh?: () => Promise<boolean>
  /** Left out: the list has no pages, and no footer. */
  onLoadMore?: () => Promise<unknown>
  next: PageView['next']
  children: ReactNode
}

/** Loads anew when a list is pulled down, and the next page when its end comes near. */
export function PagedRefreshView(props: PagedRefreshViewProps) {
  const { scroller, onRefresh, onLoadMore, next, children, ...end } = props
  const ref = useRef<HTMLDivElement>(null)
  const { isLoading, loadMore } = useNextPage({ list: ref, scroller, next, onLoadMore })
  const [isArmed, setArmed] = useState(false)

  return (
    <div ref={ref} className={styles.list}>
      <PullArea
        scroller={scroller}
        isEnabled={() => screensLeft(ref, scroller) !== undefined}
        onRefresh={onRefresh}
        onLoadMore={next === 'noMore' ? undefined : onLoadMore && loadMore}
        onArmed={setArmed}
      />
      {children}
      {onLoadMore && (
        <div className={styles.listEnd}>
          <LoadMoreFooter status={isLoading ? 'loading' : isArmed ? 'armed' : next} onTap={loadMore} {...end} />
        </div>
      )}
    </div>
  )
}

interface ListEndProps {
  /** The sentence at the end of the list. */
  noMoreText?: string
  /** In place of the whole line at the end. */
  noMoreView?: ReactNode
}

interface LoadMoreFooterProps extends ListEndProps {
  status: PageView['next'] | 'armed' | 'loading'
  onTap: () => void
}

const offers = { idle: '上拉加载更多', armed: '释放加载更多', failed: '加载失败!点击重试!' }

/** The line below a list: a spinner, the end of the list, or a button that loads the next page. */
export function LoadMoreFooter({ status, onTap, noMoreText = '我是有底线的', noMoreView }: LoadMoreFooterProps) {
  if (status === 'loading') {
    return (
      <div className={styles.footer}>
        <SmallSpinner atOnce />
      </div>
    )
  }
  if (status === 'noMore') {
    return noMoreView === undefined ? <p className={`${styles.footer} ${styles.end}`}>{noMoreText}</p> : noMoreView
  }
  return (
    <button type="button" className={styles.footer} onClick={onTap}>
      {offers[status]}
    </button>
  )
}
