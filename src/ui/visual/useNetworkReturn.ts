import { useEffect, useEffectEvent } from 'react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'

/** Tries again by itself when the phone has another network, as long as something is missing. */
export function useNetworkReturn(isMissing: boolean, retry: () => void) {
  const onReturn = useEffectEvent(retry)
  useEffect(() => {
    if (!isMissing) return
    const subscription = ConnectivityMonitor.changes.subscribe((result) => {
      if (result !== 'none') onReturn()
    })
    return () => subscription.unsubscribe()
  }, [isMissing])
}
