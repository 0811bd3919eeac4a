import type { ChatConversation } from './ChatConversation'
import { recordOf, text } from './decodeRecord'

/** `provinceName=浙江省=provinceId=330000=cityName=杭州市` → 浙江省杭州市 */
function placeOfLimit(limit: string | undefined): string | undefined {
  const pieces = limit?.split('=') ?? []
  return pieces[1] && pieces[1] + (pieces[5] ?? '')
}

/** What the card of an order in a chat, and its push notification, tell of the order. */
export class OrderMessage extends recordOf({
  order_id: text,
  status: text,
  begin_datetime: text,
  shoot_hour: text,
  /** The place. */
  limit: text,
  basic_price: text,
  username: text,
  nickname: text,
  photo: text,
  style: text,
  img: text,
  title: text,
}) {
  /** The chat message that brought the card. */
  msgid?: string
  isRead?: number
  /** The other side of the order. The card itself names the customer on both phones. */
  partner?: Pick<ChatConversation, 'nickname' | 'photo_url'>

  /** Reads a card's map text. A title may hold ", " and ": ", so only a known key begins a new entry. */
  static fromMapText(mapText: string): OrderMessage {
    const keys = Object.keys(OrderMessage.fields).join('|')
    const entries = mapText.slice(1, -1).matchAll(new RegExp(`(?:^|, )(${keys}): (.*?)(?=, (?:${keys}): |$)`, 'gs'))
    const card = OrderMessage.fromJson(Object.fromEntries(Array.from(entries, ([, key, value]) => [key, value])))
    card.limit = placeOfLimit(card.limit)
    return card
  }
}
