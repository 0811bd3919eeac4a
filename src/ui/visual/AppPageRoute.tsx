import {
  Component,
  type ComponentType,
  createContext,
  memo,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { isDialog, navigator, type OpenPage } from '@/core/navigator'
import { showToast } from '@/platform/showToast'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import styles from './AppPageRoute.module.css'
import { ignoreSecondTaps } from './ignoreSecondTaps'
import { PageStatusView } from './PageStatusView'
import { PlainPage } from './PlainPage'
import { enterFrames, giveWayFrames, play } from './pageMotion'
import { waitingView } from './pageView'
import { passTouchesOn } from './passTouchesOn'
import { useEdgeSwipe } from './useEdgeSwipe'
import { useNetworkReturn } from './useNetworkReturn'

const PageContext = createContext<number | undefined>(undefined)

/** Whether the page around this component is on top, with no other page over it. Redraws only who asks. */
export function useIsOnTop(): boolean {
  const key = useContext(PageContext)
  return useSyncExternalStore(navigator.subscribe, () => navigator.top?.key === key)
}

/** The key of the page around this component: dialogs and guards belong to it. */
export const usePageKey = () => useContext(PageContext)

/** All open pages, one above the other. */
export function PageStack() {
  const pages = useSyncExternalStore(navigator.subscribe, navigator.getShown)
  useEffect(passTouchesOn, [])
  useEffect(ignoreSecondTaps, [])
  return pages.map((page, index) => <AppPageRoute key={page.key} page={page} above={pages[index + 1]} />)
}

interface AppPageRouteProps {
  page: OpenPage
  /** The page over this one. */
  above: OpenPage | undefined
}

/**
 * One page of the stack: moves it in and out, lets it give way to the next, catches what it throws.
 *
 * Covered pages stay as they are and go on listening, but take no taps and are not painted. The content is the same
 * element all the time, so React does not draw it anew when the stack changes.
 */
const AppPageRoute = memo(function AppPageRoute({ page, above }: AppPageRouteProps) {
  const ref = useRef<HTMLDivElement>(null)
  useMovement(ref, page)
  useGivingWay(ref, page, above)
  useEdgeSwipe(ref, page)
  const isCovered = above !== undefined && above.leaving !== 'away'
  return (
    <div
      ref={ref}
      className={styles.page}
      data-route={page.settings.name}
      inert={isCovered || page.leaving !== undefined}
      // Whoever reads the page by its roles would otherwise find the old dialog beside the next.
      aria-hidden={page.leaving !== undefined || undefined}
      data-covered={isCovered && above.arrived && !above.isTransparent ? '' : undefined}
      data-transparent={page.isTransparent ? '' : undefined}
    >
      <PageContext.Provider value={page.key}>
        <PageErrorBoundary>{page.page}</PageErrorBoundary>
      </PageContext.Provider>
    </div>
  )
})

function useMovement(ref: React.RefObject<HTMLDivElement | null>, page: OpenPage) {
  const first = useRef(page)
  useLayoutEffect(() => {
    const element = ref.current
    const opened = first.current
    if (!element) return
    if (!element.previousElementSibling) {
      navigator.hasArrived(opened)
      return
    }
    const movement = play(element, enterFrames(opened.transition), opened.duration)
    movement.onfinish = () => {
      // A leftover transform would make the page the frame of its fixed elements.
      movement.cancel()
      navigator.hasArrived(opened)
    }
    return () => movement.cancel()
  }, [ref])

  useLayoutEffect(() => {
    const element = ref.current
    if (!element || page.leaving !== 'away') return
    const movement = play(element, enterFrames(page.transition), page.duration, true)
    movement.onfinish = () => navigator.hasLeft(page)
    return () => movement.cancel()
  }, [ref, page])
}

/** While a page comes in above, the one below moves aside; it returns when that page leaves. */
function useGivingWay(ref: React.RefObject<HTMLDivElement | null>, page: OpenPage, above: OpenPage | undefined) {
  const frames = giveWayFrames(page.transition)
  const covers = above !== undefined && !isDialog(above)
  const phase = !covers ? 'rest' : above.leaving === 'away' ? 'back' : above.arrived ? 'covered' : 'aside'
  const duration = above?.duration ?? 0
  useLayoutEffect(() => {
    const element = ref.current
    if (!element || !frames || phase === 'rest' || phase === 'covered') return
    const movement = play(element, frames, duration, phase === 'back')
    return () => movement.cancel()
  }, [ref, frames, phase, duration])
}

interface BoundaryState {
  failed: boolean
  attempt: number
}

/** One page that throws must not take the app down: React would clear everything. */
class PageErrorBoundary extends Component<{ children: ReactNode }, BoundaryState> {
  override state: BoundaryState = { failed: false, attempt: 0 }

  static getDerivedStateFromError(): Partial<BoundaryState> {
    return { failed: true }
  }

  override componentDidCatch(error: Error) {
    AppLogger.error(error, 'PageErrorBoundary')
  }

  override render() {
    const { failed, attempt } = this.state
    if (!failed) return <div key={attempt}>{this.props.children}</div>
    return <FailedPage onRetry={() => this.setState({ failed: false, attempt: attempt + 1 })} />
  }
}

/** What stands where a page could not be shown. */
function FailedPage({ onRetry }: { onRetry: () => void }) {
  return (
    <PlainPage title="">
      <PageStatusView view={{ ...waitingView, phase: 'failed', text: '页面出错了~' }} onRetry={onRetry} />
    </PlainPage>
  )
}

/** What a name opens that nobody knows. */
export function EmptyPage() {
  return <PlainPage title="空页面" />
}

/** Whether the server can be reached: the phone only knows whether it has a network. */
const isLineGood = () =>
  fetch('/manifest.webmanifest', { cache: 'no-store', signal: AbortSignal.timeout(5000) }).then(
    ({ ok }) => ok,
    () => false,
  )

interface LoadedPageProps {
  // biome-ignore lint/suspicious/noExplicitAny: the props are the arguments that `navigator.push` has checked
  load: () => Promise<ComponentType<any>>
  args: Record<string, unknown>
  /** The page that most people open from here: its file comes meanwhile. */
  next?: LoadedPageProps['load']
}

/** Pages that have been open before need no wait, and slide in with their content. */
const loaded = new Map<LoadedPageProps['load'], LoadedView>()

/** A page whose file is fetched when it is first opened. What a broken line has kept back comes when the line does. */
export function LoadedPage({ load, args, next }: LoadedPageProps) {
  const [page, setPage] = useState<{ View?: LoadedView; hasFailed?: boolean }>(() => ({ View: loaded.get(load) }))

  const open = useCallback(async () => {
    setPage({})
    const View = await attempt('LoadedPage', load)
    if (View) loaded.set(load, View)
    setPage({ View, hasFailed: !View })
    return View !== undefined
  }, [load])
  useEffect(() => {
    if (!loaded.has(load)) open()
  }, [load, open])
  useNetworkReturn(page.hasFailed === true, open)
  const isShown = page.View !== undefined
  useEffect(() => {
    if (!isShown || !next || loaded.has(next)) return
    // Whoever opens it asks again.
    next().then(
      (View) => loaded.set(next, View),
      () => {},
    )
  }, [isShown, next])

  const retry = async () => {
    if (await open()) return
    // After a new build the old files are gone for good, and some browsers remember that a file was missing.
    if (await isLineGood()) window.location.reload()
    else showToast('网络未连接~', { place: 'top' })
  }
  if (page.hasFailed) return <FailedPage onRetry={retry} />
  return page.View ? <page.View {...args} /> : <SmallSpinner />
}

type LoadedView = Awaited<ReturnType<LoadedPageProps['load']>>
