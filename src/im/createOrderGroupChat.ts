import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import type { OrderDetail } from '@/models/OrderDetail'
import { changeGroupMembers } from './friendCommands'

/**
 * Creates the group chat of an order, with the customer and the given staff in their roles, and resolves to its id. An order
 * has only one: if it exists already, the server returns that. Fails with a `CommandError`.
 */
export async function createOrderGroupChat(order: OrderDetail, ...staff: ChatConversation[]): Promise<string> {
  const { order_id, consumer_id, nickname, photo, begin_datetime, package_title } = order
  const { username } = AppGlobals.currentUser ?? {}
  const customer = ChatConversation.of({ username: consumer_id, nickname, photo_url: photo, role: 'role7' })
  const own = ChatConversation.of({ username, role: 'role' })
  const name = [nickname, formatChineseDate(begin_datetime, DateFormat.HOUR_MINUTE), package_title].join(' ')
  const members = username === consumer_id ? [customer, ...staff] : [own, customer, ...staff]
  const { gid } = await changeGroupMembers(members, { name, orderId: order_id })
  return gid
}
