import { AreaInfo } from '@/models/AreaInfo'
import type { ChatConversation } from '@/models/ChatConversation'
import { OrderDetail } from '@/models/OrderDetail'
import type { OrderMessage } from '@/models/OrderMessage'

/**
 * An order made from its card in a chat, for `OrderListCard`. The card has the customer's name on both phones, so the caller passes name
 * and avatar of the other side.
 */
export function orderOfCard(
  card: OrderMessage,
  { nickname, photo_url }: Partial<Pick<ChatConversation, 'nickname' | 'photo_url'>> = {},
): OrderDetail {
  const { order_id, status, title, basic_price, begin_datetime, img, limit, shoot_hour = '' } = card
  const length = String(Number.parseFloat(shoot_hour) || '')
  const order = OrderDetail.of({ order_id, status, title, basic_price, begin_datetime, nickname, photo: photo_url })
  order.limit = AreaInfo.of({ provinceName: limit })
  if (shoot_hour.endsWith('天')) order.shoot_day = length
  else order.shoot_hour = length
  return img ? Object.assign(order, { imgs: [{ img_url: img }] }) : order
}
