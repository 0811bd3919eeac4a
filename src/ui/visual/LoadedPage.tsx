import { type ComponentType, useCallback, useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { showToast } from '@/platform/showToast'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { PageStatusView } from './PageStatusView'
import { PlainPage } from './PlainPage'
import { waitingView } from './pageView'
import { useNetworkReturn } from './useNetworkReturn'

/** Shown in place of a page that could not be loaded, or has thrown an error. */
export function FailedPage({ onRetry }: { onRetry: () => void }) {
  return (
    <PlainPage title="">
      <PageStatusView view={{ ...waitingView, phase: 'failed', text: '页面出错了~' }} onRetry={onRetry} />
    </PlainPage>
  )
}

/** Shown for an unknown route. */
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
  /** The page that most users open from here: its code is preloaded. */
  next?: LoadedPageProps['load']
}

/** Pages whose code is loaded. They need no spinner, and slide in with their content. */
const loaded = new Map<LoadedPageProps['load'], LoadedView>()

/** A loader for a page in the main bundle, which is there at once. */
export function present<View extends LoadedView>(view: View): () => Promise<View> {
  const load = async () => view
  loaded.set(load, view)
  return load
}

/** A page whose code is fetched when it is first opened. After a failure it is fetched again as soon as there is a network. */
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
  useNetworkReturn(page.hasFailed && page, open)
  const isShown = page.View !== undefined
  useEffect(() => {
    if (!isShown || !next || loaded.has(next)) return
    // A failure needs no handling: opening that page fetches it again.
    next().then(
      (View) => loaded.set(next, View),
      () => {},
    )
  }, [isShown, next])

  const retry = async () => {
    if (await open()) return
    // Reload the app: after a new build the old files are gone for good, and some browsers cache the failure of an import.
    if (await isLineGood()) window.location.reload()
    else showToast('网络未连接~', { place: 'top' })
  }
  if (page.hasFailed) return <FailedPage onRetry={retry} />
  return page.View ? <page.View {...args} /> : <SmallSpinner />
}

type LoadedView = Awaited<ReturnType<LoadedPageProps['load']>>
