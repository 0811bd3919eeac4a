import {
  Component,
  createContext,
  memo,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useRef,
  useSyncExternalStore,
} from 'react'
import { AppLogger } from '@/core/AppLogger'
import { isDialog, navigator, type OpenPage } from '@/core/navigator'
import styles from './AppPageRoute.module.css'
import { ignoreSecondTaps } from './ignoreSecondTaps'
import { FailedPage } from './LoadedPage'
import { enterFrames, giveWayFrames, play } from './pageMotion'
import { passTouchesOn } from './passTouchesOn'
import { useEdgeSwipe } from './useEdgeSwipe'

const PageContext = createContext<number | undefined>(undefined)

/** Whether the page around this component is on top, with no other page over it. Redraws only components that call it. */
export function useIsOnTop(): boolean {
  const key = useContext(PageContext)
  return useSyncExternalStore(navigator.subscribe, () => navigator.top?.key === key)
}

/** Whether the opening transition of the page around this component has ended. A page may load its content before that. */
export function useHasArrived(): boolean {
  const key = useContext(PageContext)
  const isComing = () => navigator.getShown().some((page) => page.key === key && !page.arrived)
  return !useSyncExternalStore(navigator.subscribe, isComing)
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
 * One page of the stack: plays its opening and closing transition, moves it aside for the next page, and catches what it throws.
 *
 * Covered pages stay mounted and keep their subscriptions, but take no taps and are not painted. `page.page` is the same React
 * element each time, so a change of the stack does not redraw the content.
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
      // Tools that find elements by role, such as tests, would otherwise see the closing dialog beside the next one.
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
    movement.effect?.updateTiming({ delay: opened.delay ?? 0 })
    movement.onfinish = () => {
      // A leftover transform would make the page the containing block of its `position: fixed` elements.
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

/** Error boundary of one page. Without it React would unmount the whole app when a page throws. */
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
