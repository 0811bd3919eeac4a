import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { refinedDue } from '../../src/agreed/refinedDue.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import { type Due, nextByClock } from './nextByClock.ts'
import { choiceOf, photosOf } from './orderPhotos.ts'

/** Where an order goes by itself, and when, by all that is known of it: silence is worth a receipt only where all is there. */
export function deadlineOf(server: Ground, order: Order): Due | undefined {
  const next = nextByClock(order)
  if (!next || order.status !== OrderStatus.toReceive) return next
  const isBanned = (username: string) => server.store.tables.accounts.get(username)?.isBanned === true
  // Nobody is left who could answer for the photos. Who is content with them confirms.
  if (isBanned(order.photographer)) return { ...next, to: OrderStatus.paidBack }
  // Her word will never come.
  if (isBanned(order.customer)) return next
  return isShort(server, order) ? undefined : next
}

function isShort(server: Ground, order: Order): boolean {
  const item = server.store.tables.bookings.get(order.id)?.item
  const due = refinedDue(choiceOf(server, order).length, item?.refinement_numbers)
  // What has come without a word she may not have seen: her silence says nothing of it.
  const told = photosOf(server, order, 'refined').filter(({ picture }) => picture.uploadedAt <= order.changedAt)
  // The photographer may have taken all of them back.
  return told.length < Math.max(1, due)
}
