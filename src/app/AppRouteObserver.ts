import { type Navigation, NaviOPType, navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { voice } from './laterServices'

/** What else happens when a page is left. */
export const AppRouteObserver = {
  start() {
    return navigator.navigations.subscribe(onNavigation)
  },
}

function onNavigation({ leaving, operation }: Navigation) {
  // Under another page it stays as it is: its voice message is heard on, as while one looks at a photo.
  if (leaving.name !== RouteTable.chatPage || operation !== NaviOPType.pop) return
  voice().then((player) => player.stopPlayer())
  // The chat that is on screen must not outlive its page: new messages would count as read.
  AppGlobals.currentChatUser = undefined
}
