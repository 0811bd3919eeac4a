import { useEffect, useEffectEvent } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { usePageKey } from '@/ui/visual/AppPageRoute'

/** Page key → what opens that page again after the login. */
const waysBack = new Map<number | undefined, () => unknown>()

/** Tells how to reopen the page that calls this, for a guest who leaves it to log in. */
export function useWayBack(open: () => unknown) {
  const page = usePageKey()
  const comeBack = useEffectEvent(open)
  useEffect(() => {
    waysBack.set(page, () => comeBack())
    return () => void waysBack.delete(page)
  }, [page])
}

/** What reopens the present page after the login. Undefined if that page has not called `useWayBack`. */
export const wayBack = () => waysBack.get(navigator.top?.key)

/**
 * Runs an action that needs an account. A guest gets to the login instead, and from there to the main page. `comeBack` then reopens the
 * page that the guest has left.
 */
export function requireLogin(action: () => unknown, comeBack = wayBack()) {
  if (AppGlobals.currentUser) action()
  else navigator.push(RouteTable.loginMobilePage, { comeBack })
}

/** Opens a page that needs an account. After the login, a guest gets to the former page if it can be reopened, else to the new one. */
export const openForUser = (open: () => unknown) => requireLogin(open, wayBack() ?? open)
