import { useEffect, useEffectEvent } from 'react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'

/** Retries when the phone gets a network, or changes to another one, as long as something is missing. */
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
