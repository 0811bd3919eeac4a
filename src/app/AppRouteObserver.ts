import { type Navigation, NaviOPType, navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'

/** What else happens when a page is left. */
export const AppRouteObserver = {
  start() {
    return navigator.navigations.subscribe(onNavigation)
  },
}

/** The chat that is on screen must not outlive its page: new messages would count as read. */
function onNavigation({ leaving, operation }: Navigation) {
  if (leaving.name === RouteTable.chatPage && operation === NaviOPType.pop) AppGlobals.currentChatUser = undefined
}
