import { useEffect, useEffectEvent, useRef } from 'react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'

/** Milliseconds after the return of a network in which requests may still fail, and are repeated. */
const unsteady = 10_000
const pause = 2000

/**
 * Retries when the phone gets a network, or changes to another one, as long as `missing` is truthy. Pass an object that is new after
 * each failure to have failures shortly after the network's return retried, too.
 */
export function useNetworkReturn(missing: unknown, retry: () => void) {
  const onReturn = useEffectEvent(retry)
  const returnedAt = useRef(0)
  useEffect(() => {
    if (!missing) return
    const isUnsteady = Date.now() - returnedAt.current < unsteady
    const timer = isUnsteady ? setTimeout(() => onReturn(), pause) : undefined
    const subscription = ConnectivityMonitor.changes.subscribe((result) => {
      if (result === 'none') return
      returnedAt.current = Date.now()
      onReturn()
    })
    return () => {
      clearTimeout(timer)
      subscription.unsubscribe()
    }
  }, [missing])
}
