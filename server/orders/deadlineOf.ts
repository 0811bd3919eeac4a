import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { refinedDue } from '../../src/agreed/refinedDue.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import { type Due, nextByClock } from './nextByClock.ts'
import { choiceOf, photosOf } from './orderPhotos.ts'

/** Where an order goes by itself, and when, by all that is known of it: silence is worth a receipt only where all is there. */
export function deadlineOf(server: Ground, order: Order): Due | undefined {
  const next = nextByClock(order)
  if (!next || order.status !== OrderStatus.toReceive) return next
  // A banned photographer cannot answer for the photos: the money goes back, unless the customer confirms them within a week.
  const { isBanned: hasLeft, bannedAt = 0 } = server.store.tables.accounts.get(order.photographer) ?? {}
  if (hasLeft) return { to: OrderStatus.paidBack, at: Math.max(next.at, bannedAt + 7 * day) }
  // Her word will never come.
  if (server.store.tables.accounts.get(order.customer)?.isBanned) return next
  return isShort(server, order) ? undefined : next
}

function isShort(server: Ground, order: Order): boolean {
  const item = server.store.tables.bookings.get(order.id)?.item
  const unedited = photosOf(server, order, 'unedited').length
  const due = refinedDue(choiceOf(server, order).length, unedited, item ?? {})
  // What has come without a word she may not have seen: her silence says nothing of it.
  const told = photosOf(server, order, 'refined').filter(({ picture }) => picture.uploadedAt <= order.changedAt)
  // The photographer may have taken all of them back.
  return told.length < Math.max(1, due)
}
