import type { LocalServer } from '../app.ts'
import { Envelope, Refusal } from '../call.ts'
import { timeOf } from '../clock.ts'
import { bookShoot } from '../orders/bookShoot.ts'

/** Booking a shoot, and the orders of both sides. */
export function ordersArea(server: LocalServer) {
  server.on('POST', '/orders/generate_order/', 'user', (call) => {
    const beginsAt = timeOf(call.text('begin_datetime', 19))
    if (beginsAt === undefined) throw new Refusal('4004', '拍摄时间有误')
    const order = bookShoot(server, call.me, {
      seriesId: call.text('spu_id', 20),
      packageNum: Number(call.text('sku_id', 10)),
      beginsAt,
      activity: call.optionalText('activity_type', 2) ?? '1',
      sharer: call.optionalText('share_user', 20),
    })
    return new Envelope({ order_id: order.id })
  })
}
