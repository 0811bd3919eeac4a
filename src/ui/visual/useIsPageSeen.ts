import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import { appLifecycle } from '@/platform/appWindow'
import { useIsOnTop } from './AppPageRoute'

function watchApp(onChange: () => void) {
  const subscription = appLifecycle.subscribe(onChange)
  return () => subscription.unsubscribe()
}

/** Whether the user sees the page around this component: it is on top, and so is the app. */
export function useIsPageSeen(): boolean {
  const isAppSeen = useSyncExternalStore(watchApp, () => !document.hidden)
  return useIsOnTop() && isAppSeen
}

/** Calls the listener when the user comes back to the page around this component, from another page or another app. */
export function useOnReturn(listener: () => void) {
  const isSeen = useIsPageSeen()
  const wasLeft = useRef(false)
  const onReturn = useEffectEvent(listener)
  useEffect(() => {
    if (isSeen && wasLeft.current) onReturn()
    wasLeft.current = !isSeen
  }, [isSeen])
}

/** Returns a function that runs the task at once if the user sees the page around this component, else once when the user returns to it. */
export function useWhenSeen(task: () => void): () => void {
  const isSeen = useIsPageSeen()
  const isDue = useRef(false)
  useOnReturn(() => {
    if (isDue.current) task()
    isDue.current = false
  })
  return () => {
    if (isSeen) task()
    else isDue.current = true
  }
}
