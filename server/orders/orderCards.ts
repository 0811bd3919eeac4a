import { messageKinds } from '../../src/agreed/messageKinds.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Chat } from '../chat/chat.ts'
import { keepTogether, personOf } from '../chat/frame.ts'
import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { cityOf } from '../map/divisions.ts'
import { priceText } from '../money/moneyTexts.ts'
import type { Booking, Order, Side } from '../tables/orders.ts'
import type { Region } from '../tables/series.ts'

/** Phones show the second and the sixth piece. */
function placeText(region: Region): string {
  const { provinceName, provinceId, areaName } = region
  const city = cityOf(region).name
  const place = city === provinceName ? areaName : city
  const province = `provinceName=${provinceName}`
  // The whole of 浙江省 is no place within it.
  return place && !place.startsWith('全') ? `${province}=provinceId=${provinceId}=cityName=${place}` : province
}

/** A customer wants to read what he pays, and beside 已退款 what he has got back. */
const sumFor = ({ status, total, refund }: Order) => (status === OrderStatus.paidBack && refund ? refund.amount : total)

function cardOf(order: Order, { form, item, cover, basic }: Booking, reader: Side) {
  const values = {
    order_id: order.id,
    title: form.title,
    status: order.status,
    begin_datetime: timeText(order.beginsAt),
    shoot_hour: item.shoot_day ? `${item.shoot_day}天` : `${item.shoot_hour}小时`,
    limit: placeText(form.limit),
    // The one price that phones know.
    basic_price: priceText(reader === 'customer' ? sumFor(order) : basic),
    style: form.style.join(','),
    img: cover[0]?.url ?? '',
  }
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, keepTogether(value)]))
}

/** For what no card has to tell, or that a card has told: open pages of the order load it anew, and nothing comes into the chat. */
export function announceOrder(
  { chat }: { chat: Chat },
  order: Pick<Order, Side | 'id' | 'status'>,
  sides: readonly Side[],
) {
  const data = { order_id: order.id, status: order.status }
  for (const side of sides) chat.tellOpen(order[side], { ctrl: 'order', data })
}

/** Tells by a card in their chat where an order stands now. To whoever has taken the step himself it is no news: phones do not ring. */
export function sendOrderCard(
  { store, chat }: Ground & { chat: Chat },
  order: Order,
  sides: readonly Side[],
  takenBy?: Side,
) {
  const { accounts, bookings } = store.tables
  const customer = accounts.get(order.customer)
  const photographer = accounts.get(order.photographer)
  const booking = bookings.get(order.id)
  // Without a number nobody ever signs in, nor does who is banned.
  if (!customer?.mobile || !photographer || !booking) return
  // On both phones it comes from the customer: that is how they know whose order it is.
  const cardFor = (reader: Side) => ({
    ctrl: 'one',
    msgtype: messageKinds.orderCard,
    from: customer.username,
    to: photographer.username,
    from_nickname: keepTogether(customer.nickname),
    from_photo: customer.photo,
    data: cardOf(order, booking, reader),
    ...(reader === takenBy && { isRead: 1 }),
  })
  if (sides.includes('customer') && !customer.isBanned)
    chat.send(customer.username, { ...cardFor('customer'), to_info: personOf(photographer) })
  if (sides.includes('photographer') && !photographer.isBanned)
    chat.send(photographer.username, cardFor('photographer'))
}
