import { createOrderGroupChat } from '@/im/createOrderGroupChat'
import { changeGroupMembers } from '@/im/friendCommands'
import { ChatConversation } from '@/models/ChatConversation'
import type { OrderDetail } from '@/models/OrderDetail'
import type { StaffCandidate } from '@/models/StaffCandidate'
import { crewOfGroup } from '@/orders/useCrew'

/**
 * Takes somebody into the group of an order, which is made if there is none, and tells what the order says from then on. Fails with
 * a `CommandError`.
 */
export async function assignStaff(
  order: OrderDetail,
  role: string,
  { username, nickname, photo }: StaffCandidate,
): Promise<Partial<OrderDetail>> {
  const staff = ChatConversation.of({ username, nickname, photo_url: photo, role, op: 'add' })
  const group_id = order.group_id || (await createOrderGroupChat(order, staff))
  // Also after the group was made: it may have stood already, with somebody else in the role.
  await changeGroupMembers([staff], { groupId: group_id })
  return { group_id, ...(await crewOfGroup(group_id)) }
}
