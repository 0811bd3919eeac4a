import { useEffect, useRef } from 'react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'

/** Tries again by itself when the phone has another network, as long as something is missing. */
export function useNetworkReturn(isMissing: boolean, retry: () => void) {
  const latest = useRef(retry)
  latest.current = retry
  useEffect(() => {
    if (!isMissing) return
    const subscription = ConnectivityMonitor.changes.subscribe((result) => {
      if (result !== 'none') latest.current()
    })
    return () => subscription.unsubscribe()
  }, [isMissing])
}
