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

/** Phones split it at "=", and show the second and the sixth part. */
function placeText(region: Region): string {
  const { provinceName, provinceId, areaName } = region
  const city = cityOf(region).name
  const place = city === provinceName ? areaName : city
  const province = `provinceName=${provinceName}`
  // 全浙江省 stands for the whole province, and is no city.
  return place && !place.startsWith('全') ? `${province}=provinceId=${provinceId}=cityName=${place}` : province
}

/** The customer reads the price to pay, and beside 已退款 the refund. */
const sumFor = ({ status, total, refund }: Order) => (status === OrderStatus.paidBack && refund ? refund.amount : total)

function cardOf(order: Order, { form, item, cover, basic }: Booking, reader: Side) {
  const values = {
    order_id: order.id,
    title: form.title,
    status: order.status,
    begin_datetime: timeText(order.beginsAt),
    shoot_hour: item.shoot_day ? `${item.shoot_day}天` : `${item.shoot_hour}小时`,
    limit: placeText(form.limit),
    // Phones show this price alone.
    basic_price: priceText(reader === 'customer' ? sumFor(order) : basic),
    style: form.style.join(','),
    img: cover[0]?.url ?? '',
  }
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, keepTogether(value)]))
}

/** Lets open pages of the order load it anew, without a card in the chat. */
export function announceOrder(
  { chat }: { chat: Chat },
  order: Pick<Order, Side | 'id' | 'status'>,
  sides: readonly Side[],
) {
  const data = { order_id: order.id, status: order.status }
  for (const side of sides) chat.tellOpen(order[side], { ctrl: 'order', data })
}

/** Sends the status of an order as a card in the chat. The phones of the side that took the step do not ring. */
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
  // Customers without a phone number can never sign in.
  if (!customer?.mobile || !photographer || !booking) return
  // `from` is the customer on both phones: by this they know the sides of the order.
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
