import { useEffect, useEffectEvent } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { usePageKey } from '@/ui/visual/AppPageRoute'

/** By the keys of their pages. */
const waysBack = new Map<number | undefined, () => unknown>()

/** Opens the page around again, for a guest who has left it to log in. */
export function useWayBack(open: () => unknown) {
  const page = usePageKey()
  const comeBack = useEffectEvent(open)
  useEffect(() => {
    waysBack.set(page, () => comeBack())
    return () => void waysBack.delete(page)
  }, [page])
}

/**
 * Does what needs an account. A guest gets to the login instead, and from there to the main page: `comeBack` opens what he has
 * left for it.
 */
export function requireLogin(action: () => unknown, comeBack = waysBack.get(navigator.top?.key)) {
  if (AppGlobals.currentUser) action()
  else navigator.push(RouteTable.loginMobilePage, { comeBack })
}
