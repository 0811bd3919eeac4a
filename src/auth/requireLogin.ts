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

/** From the login to the page that is open now, if it is one of those. */
export const wayBack = () => waysBack.get(navigator.top?.key)

/**
 * Does what needs an account. A guest gets to the login instead, and from there to the main page: `comeBack` opens what he has
 * left for it.
 */
export function requireLogin(action: () => unknown, comeBack = wayBack()) {
  if (AppGlobals.currentUser) action()
  else navigator.push(RouteTable.loginMobilePage, { comeBack })
}

/** Opens what only users see. After the login a guest finds what he has left for it, if there is a way back, else what he asked for. */
export const openForUser = (open: () => unknown) => requireLogin(open, wayBack() ?? open)
