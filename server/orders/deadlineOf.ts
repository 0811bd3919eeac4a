import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { refinedDue } from '../../src/agreed/refinedDue.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Order } from '../tables/orders.ts'
import { type Due, nextByClock } from './nextByClock.ts'
import { choiceOf, photosOf } from './orderPhotos.ts'

/**
 * When an order goes on by itself, and to which step. A customer who does not answer accepts the photos only if all that are due have
 * arrived.
 */
export function deadlineOf(server: Ground, order: Order): Due | undefined {
  const next = nextByClock(order)
  if (!next || order.status !== OrderStatus.toReceive) return next
  // A banned photographer cannot answer for the photos: the money goes back, unless the customer confirms them within a week.
  const { isBanned: hasLeft, bannedAt = 0 } = server.store.tables.accounts.get(order.photographer) ?? {}
  if (hasLeft) return { to: OrderStatus.paidBack, at: Math.max(next.at, bannedAt + 7 * day) }
  // A banned customer can never confirm them, so the deadline holds also with photos missing.
  if (server.store.tables.accounts.get(order.customer)?.isBanned) return next
  return isShort(server, order) ? undefined : next
}

function isShort(server: Ground, order: Order): boolean {
  const item = server.store.tables.bookings.get(order.id)?.item
  const unedited = photosOf(server, order, 'unedited').length
  const due = refinedDue(choiceOf(server, order).length, unedited, item ?? {})
  // Photos added after the last notice do not count: the customer may not know of them.
  const told = photosOf(server, order, 'refined').filter(({ picture }) => picture.uploadedAt <= order.changedAt)
  // At least one, though none may be due: the photographer may have deleted them all.
  return told.length < Math.max(1, due)
}
