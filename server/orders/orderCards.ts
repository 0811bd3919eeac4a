import type { LocalServer } from '../app.ts'
import { keepTogether, personOf } from '../chat/frame.ts'
import { timeText } from '../clock.ts'
import { picturesOf } from '../records/entryRecord.ts'
import type { Order } from '../tables/orders.ts'
import type { Region, Series } from '../tables/series.ts'

type Side = 'customer' | 'photographer'

const both: Side[] = ['customer', 'photographer']

/** Who gets the card of a step: both, or the one who can do something about it. A card opens that step's page for anybody. */
const readers: Record<string, Side[]> = {
  1: ['customer'],
  4: ['customer'],
  6: ['photographer'],
  8: ['customer'],
  10: ['photographer'],
  11: ['customer'],
  12: ['customer'],
  14: ['photographer'],
  15: ['customer'],
  31: ['photographer'],
  33: ['customer'],
}

/** Phones show the second and the sixth piece. */
function placeText({ provinceName, provinceId, cityName, cityId, areaName }: Region): string {
  const place = cityId ? cityName : areaName
  const province = `provinceName=${provinceName}`
  return place ? `${province}=provinceId=${provinceId}=cityName=${place}` : province
}

function cardOf(order: Order, { form, ...series }: Series) {
  const item = form.packages.find(({ num }) => num === order.packageNum)
  const values = {
    order_id: order.id,
    title: form.title,
    status: order.status,
    begin_datetime: timeText(order.beginsAt),
    shoot_hour: item?.shoot_day ? `${item.shoot_day}天` : `${item?.shoot_hour}小时`,
    limit: placeText(form.limit),
    basic_price: item?.basic_price ?? '',
    style: form.style.join(','),
    img: picturesOf({ form, ...series })[0]?.url ?? '',
  }
  return Object.fromEntries(Object.entries(values).map(([key, value]) => [key, keepTogether(value)]))
}

/** Tells by a card in their chat that an order has moved on. Call it after each step. */
export function sendOrderCard({ store, chat }: LocalServer, order: Order) {
  const { accounts, entries } = store.tables
  const customer = accounts.get(order.customer)
  const photographer = accounts.get(order.photographer)
  const series = entries.get(order.seriesId)
  if (!customer || !photographer || series?.kind !== 'series') return
  // On both phones it comes from the customer: that is how they know whose order it is.
  const card = {
    ctrl: 'one',
    msgtype: '9',
    from: customer.username,
    to: photographer.username,
    from_nickname: keepTogether(customer.nickname),
    from_photo: customer.photo,
    data: cardOf(order, series),
  }
  const wasNeverPaid = order.status === '20' && !order.paidAt
  const sides = wasNeverPaid ? ['customer'] : (readers[order.status] ?? both)
  if (sides.includes('customer')) chat.send(customer.username, { ...card, to_info: personOf(photographer) })
  if (sides.includes('photographer')) chat.send(photographer.username, card)
}
