import { BookingSource } from '../../src/agreed/BookingSource.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import type { Package, Series } from '../tables/series.ts'
import { hasLink, holdsDiscount, isFirstOrder } from './firstOrder.ts'
import { overlaps, type Shoot } from './freeTimes.ts'
import { basicPrice, priceUnder } from './orderPrice.ts'
import { unpaidShoots } from './unpaidShoots.ts'

/** How the customer came to the series, according to the request. */
export interface Claim {
  /** The activity under which the series was opened, and whose link it was. */
  activity: string
  sharer?: string
}

/** The price of a shoot for a customer, and the customer's unpaid orders that it replaces. */
export function offerFor(server: Ground, customer: string, series: Series, item: Package, shoot: Shoot, claim: Claim) {
  const asked = grantedActivity(server, customer, series.author, claim)
  const replaced = unpaidShoots(server, customer, series.author).filter(
    (order) => overlaps(order, shoot) || (asked.activity === BookingSource.firstOrder && holdsDiscount(order)),
  )
  const before = replaced.find((order) => order.seriesId === series.id && hasLink(order))
  const granted = before && !hasLink(asked) ? keepLink(asked, before) : asked
  const basic = basicPrice(series.form, item, shoot.beginsAt)
  return { replaced, granted, basic, total: priceUnder(granted.activity, basic) }
}

type Granted = Pick<Order, 'activity' | 'sharer'>

/** Customers who change a booking, such as its hour, still count for the link by which they made it. */
const keepLink = ({ activity }: Granted, { activity: link, sharer }: Granted): Granted => {
  if (activity === BookingSource.firstOrder) return { activity, sharer }
  return { activity: sharer ? BookingSource.friendsLink : link, sharer }
}

/** Checks the claim of a request. If it does not hold, the booking counts for the friend whose link was followed, or is a usual one. */
function grantedActivity(server: Ground, customer: string, photographer: string, { activity, sharer }: Claim): Granted {
  // It also holds if the sharer was banned since: the customer was promised a reward, too.
  const hasFriend =
    sharer !== undefined && sharer !== customer && sharer !== photographer && server.store.tables.accounts.has(sharer)
  if (activity === BookingSource.none || activity === BookingSource.directSale) return { activity }
  const isFirst = activity === BookingSource.firstOrder && isFirstOrder(server, customer, photographer)
  if (hasFriend) return { activity: isFirst ? activity : BookingSource.friendsLink, sharer }
  return { activity: isFirst ? activity : BookingSource.usual }
}
