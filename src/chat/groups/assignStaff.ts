import { createOrderGroupChat } from '@/im/createOrderGroupChat'
import { changeGroupMembers } from '@/im/friendCommands'
import { ChatConversation } from '@/models/ChatConversation'
import type { OrderDetail } from '@/models/OrderDetail'
import type { StaffCandidate } from '@/models/StaffCandidate'
import { crewOfGroup } from '@/orders/useCrew'

/**
 * Gives a user a role in the group of an order, which is created if there is none. Resolves to the fields of the order that
 * have changed. Fails with a `CommandError`.
 */
export async function assignStaff(
  order: OrderDetail,
  role: string,
  { username, nickname, photo }: StaffCandidate,
): Promise<Partial<OrderDetail>> {
  const staff = ChatConversation.of({ username, nickname, photo_url: photo, role, op: 'add' })
  const group_id = order.group_id || (await createOrderGroupChat(order, staff))
  // Also after `createOrderGroupChat`: the group may have existed, with another user in this role.
  await changeGroupMembers([staff], { groupId: group_id })
  return { group_id, ...(await crewOfGroup(group_id)) }
}
