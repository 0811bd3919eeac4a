import type { Ground } from '../ground.ts'
import type { Trades } from '../money/trades.ts'
import { rememberedFor } from './unpaidShoots.ts'

/**
 * Deletes unpaid orders that the customer has replaced by another choice, once `checkUnpaid` no longer counts them: trying out times
 * makes thousands. An order with a trade stays, because its payment may still come.
 */
export function dropReplaced({ store, relations, clock, trades }: Ground & { readonly trades: Trades }) {
  const old = relations
    .replaced()
    .filter(({ id, changedAt }) => changedAt + rememberedFor < clock.now() && !trades.isKnown(id))
  store.inOneGo(() => {
    for (const { id } of old) {
      store.tables.orders.remove(id)
      store.tables.bookings.remove(id)
    }
  })
}
