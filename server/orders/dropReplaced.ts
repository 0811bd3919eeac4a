import type { Ground } from '../ground.ts'
import type { Trades } from '../money/trades.ts'
import { memory } from './unpaidShoots.ts'

/**
 * Deletes orders that gave way to another choice of their customer, once they no longer count against him: trying out times makes
 * thousands. One that has a trade stays, because its payment may still come.
 */
export function dropReplaced({ store, relations, clock, trades }: Ground & { readonly trades: Trades }) {
  const old = relations
    .replaced()
    .filter(({ id, changedAt }) => changedAt + memory < clock.now() && !trades.isKnown(id))
  store.inOneGo(() => {
    for (const { id } of old) {
      store.tables.orders.remove(id)
      store.tables.bookings.remove(id)
    }
  })
}
