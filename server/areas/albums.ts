import { received } from '../../src/agreed/OrderStatus.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { picturesOfOrder } from '../orders/orderPhotos.ts'
import { showingRefined } from '../orders/orderStatuses.ts'
import { pageOf } from '../paging.ts'
import { orderImageRecord } from '../records/imageRecord.ts'
import { flag } from '../records/values.ts'

/** The albums that a photographer has delivered. */
export function albumsArea(server: LocalServer) {
  const { store, relations } = server
  const { accounts, albumRules, bookings } = store.tables

  server.on('GET', '/orders/total_album/', 'user', (call) => {
    const albums = relations
      .ordersAsPhotographer(call.me.username)
      .filter(({ status }) => showingRefined.includes(status))
      .sort((one, other) => other.beginsAt - one.beginsAt || other.id.localeCompare(one.id))
      .flatMap((order) => {
        const pictures = picturesOfOrder(server, order, 'refined')
        const booking = bookings.get(order.id)
        return pictures.length > 0 && booking ? { order, pictures, booking } : []
      })
    // Older apps send no `range_begin`: they get all albums, each with its cover alone.
    const comesInPages = call.has('range_begin')
    return (comesInPages ? pageOf(call, albums) : albums).map(({ order, pictures, booking }) => ({
      order_id: order.id,
      status: order.status,
      camerist_id: order.photographer,
      begin_datetime: timeText(order.beginsAt),
      nickname: accounts.get(order.customer)?.nickname ?? '',
      package_title: booking.item.package_title,
      spu_id: order.seriesId,
      title: booking.form.title,
      // "1" forbids it. Customers themselves can forbid it only after they have accepted the photos.
      allow_camerist_share: flag(
        !received.includes(order.status) || albumRules.get(order.id)?.noCameristShare === true,
      ),
      refines: pictures.slice(0, comesInPages ? undefined : 1).map(orderImageRecord),
    }))
  })
}
