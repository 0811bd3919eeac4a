import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import type { OrderDetail } from '@/models/OrderDetail'
import { changeGroupMembers } from './friendCommands'

/**
 * Makes the group of an order, with its customer as guest and whoever else is given with his role, and tells its id. An order has
 * one group: where it stands already, that one comes back. Fails with a `CommandError`.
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
