import { rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import { offerDelivery, showSentOffline } from './offerDelivery'

const { customerPlanDetailPage, customerSelectPicPage, cameramanStayTruingPage } = RouteTable
const { gatherPicchatPageturesPage, refundSchedulePage } = RouteTable

/** The pages of steps that both sides open. */
export const stepPages: SomeStatuses<RouteName> = {
  toChoose: customerSelectPicPage,
  toRefine: cameramanStayTruingPage,
  toReceive: gatherPicchatPageturesPage,
}

const customerPages: SomeStatuses<RouteName> = {
  ...stepPages,
  refundAsked: refundSchedulePage,
  refundRefused: refundSchedulePage,
}

const photographerPages: SomeStatuses<RouteName> = {
  ...stepPages,
  toRate: gatherPicchatPageturesPage,
  ratedByCustomer: gatherPicchatPageturesPage,
  ratedByPhotographer: gatherPicchatPageturesPage,
  ratedByBoth: gatherPicchatPageturesPage,
}

/** Pages that open from the lists of albums. Delivered photos stay there, even after a refund. */
const albumPages: SomeStatuses<RouteName> = {
  ...photographerPages,
  appealed: gatherPicchatPageturesPage,
  paidBack: gatherPicchatPageturesPage,
}

/** Steps of a photographer that have no page of their own. */
const photographerSteps: SomeStatuses<(order: OrderDetail) => void> = {
  toDeliver: offerDelivery,
  deliveredElsewhere: () => showSentOffline(),
}

/** Opens the page of an order's next step, for the side of the signed-in user. */
export function openOrder(order: OrderDetail, { fromAlbums = false } = {}) {
  const isPhotographer = order.camerist_id === ApiClient.currentUsername()
  const step = rowOf(OrderStatus, photographerSteps, order.status)
  if (step && isPhotographer && !fromAlbums) return step(order)
  const pages = fromAlbums ? albumPages : isPhotographer ? photographerPages : customerPages
  const page = rowOf(OrderStatus, pages, order.status) ?? (fromAlbums ? undefined : customerPlanDetailPage)
  if (page) navigator.push(page, { order })
}
