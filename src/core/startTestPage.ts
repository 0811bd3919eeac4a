import { navigator, PageRouteType } from './navigator'
import { type RouteName, RouteTable } from './RouteTable'

/** For tests: starts the navigator. All pages are empty, and open and close without a transition. */
export function startTestPage(first: RouteName = RouteTable.mainTabPage) {
  navigator.start(() => ({ page: null, transition: PageRouteType.fade, duration: 0 }), first)
}
