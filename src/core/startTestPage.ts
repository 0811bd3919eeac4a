import { navigator, PageRouteType } from './navigator'
import { type RouteName, RouteTable } from './RouteTable'

/** For tests: opens the first page. It is empty, like any other, and all of them come and go at once. */
export function startTestPage(first: RouteName = RouteTable.mainTabPage) {
  navigator.start(() => ({ page: null, transition: PageRouteType.fade, duration: 0 }), first)
}
