import type { SomeStatuses } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import { offerDelivery, showSentOffline } from './offerDelivery'

const { customerPlanDetailPage, customerSelectPicPage, cameramanStayTruingPage } = RouteTable
const { gatherPicchatPageturesPage, refundSchedulePage } = RouteTable

const choosing: SomeStatuses<RouteName> = {
  8: customerSelectPicPage,
  10: cameramanStayTruingPage,
  11: gatherPicchatPageturesPage,
}

const customerPages: SomeStatuses<RouteName> = { ...choosing, 31: refundSchedulePage, 33: refundSchedulePage }

const photographerPages: SomeStatuses<RouteName> = {
  ...choosing,
  13: gatherPicchatPageturesPage,
  14: gatherPicchatPageturesPage,
  15: gatherPicchatPageturesPage,
  16: gatherPicchatPageturesPage,
}

/** From the albums: what has been delivered stays there, whatever became of the order. */
const albumPages: SomeStatuses<RouteName> = { ...photographerPages, 34: gatherPicchatPageturesPage }

/** Steps of a photographer that have no page of their own. */
const photographerSteps: SomeStatuses<(order: OrderDetail) => void> = {
  6: offerDelivery,
  12: () => showSentOffline(),
}

/** Opens the next step of an order, as whoever is signed in takes it. */
export function openOrder(order: OrderDetail, { fromAlbums = false } = {}) {
  const isPhotographer = order.camerist_id === ApiClient.currentUsername()
  const step = photographerSteps[order.status ?? '']
  if (step && isPhotographer && !fromAlbums) return step(order)
  const pages = fromAlbums ? albumPages : isPhotographer ? photographerPages : customerPages
  const page = pages[order.status ?? ''] ?? (fromAlbums ? undefined : customerPlanDetailPage)
  if (page) navigator.push(page, { order })
}
