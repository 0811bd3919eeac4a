import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'

/** For tests of what opens over a page: the first page, and any other, is empty and comes at once. */
export function startTestPage() {
  const look = { page: null, transition: PageRouteType.fade, duration: 0, swipeBack: false, isDialog: false }
  navigator.start(() => look, RouteTable.mainTabPage)
}
