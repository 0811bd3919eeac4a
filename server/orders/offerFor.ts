import { BookingSource } from '../../src/agreed/BookingSource.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import type { Package, Series } from '../tables/series.ts'
import { holdsDiscount, isFirstOrder } from './firstOrder.ts'
import { overlaps, type Shoot } from './freeTimes.ts'
import { basicPrice, priceUnder } from './orderPrice.ts'
import { unpaidShoots } from './unpaidShoots.ts'

/** How a customer says that he came. */
export interface Claim {
  /** The activity under which the series was opened, and whose link it was. */
  activity: string
  sharer?: string
}

/** What a shoot costs a customer if he books it now, and which of his unpaid orders give way to it. */
export function offerFor(server: Ground, customer: string, series: Series, item: Package, shoot: Shoot, claim: Claim) {
  const granted = grantedActivity(server, customer, series.author, claim)
  const replaced = unpaidShoots(server, customer, series.author).filter(
    (order) => overlaps(order, shoot) || (granted.activity === BookingSource.firstOrder && holdsDiscount(order)),
  )
  const basic = basicPrice(series.form, item, shoot.beginsAt)
  return { replaced, granted, basic, total: priceUnder(granted.activity, basic) }
}

/** What a request claims may not hold: then it is a booking like any other. */
function grantedActivity(
  server: Ground,
  customer: string,
  photographer: string,
  { activity, sharer }: Claim,
): Claim & Pick<Order, 'activity'> {
  // One who was banned since gets nothing, but whoever comes by his link was promised something, too.
  const hasFriend =
    sharer !== undefined && sharer !== customer && sharer !== photographer && server.store.tables.accounts.has(sharer)
  if (activity === BookingSource.friendsLink && hasFriend) return { activity, sharer }
  if (activity === BookingSource.none || activity === BookingSource.directSale) return { activity }
  const isFirst = activity === BookingSource.firstOrder && isFirstOrder(server, customer, photographer)
  return { activity: isFirst ? activity : BookingSource.usual }
}
