import { type Navigation, NaviOPType, navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { voice } from './laterServices'

/** Stops voice messages when the user leaves a chat's page, and marks the chat as closed. */
export const AppRouteObserver = {
  start() {
    return navigator.navigations.subscribe(onNavigation)
  },
}

function onNavigation({ leaving, operation }: Navigation) {
  if (leaving.name !== RouteTable.chatPage) return
  voice().then((player) => player.stopPlayer())
  // Else new messages of the chat would count as read, though its page has closed.
  if (operation === NaviOPType.pop) AppGlobals.currentChatUser = undefined
}
