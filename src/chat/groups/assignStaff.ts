import { crewFields } from '@/agreed/groupRoles'
import { createOrderGroupChat } from '@/im/createOrderGroupChat'
import { changeGroupMembers } from '@/im/friendCommands'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import type { OrderDetail } from '@/models/OrderDetail'
import type { StaffCandidate } from '@/models/StaffCandidate'

type Person = Pick<StaffCandidate, 'username' | 'nickname'>

function name(order: OrderDetail, role: string, { username, nickname }: Person) {
  const field = crewFields[role as keyof typeof crewFields]
  if (field) Object.assign(order, { [field]: username, [`${field}_nickname`]: nickname })
}

/**
 * Takes somebody into the group of an order, which is made if there is none, and names him in the order. Fails with a
 * `CommandError`.
 */
export async function assignStaff(order: OrderDetail, role: string, candidate: StaffCandidate) {
  const { username, nickname, photo } = candidate
  const staff = ChatConversation.of({ username, nickname, photo_url: photo, role, op: 'add' })
  if (!order.group_id) {
    order.group_id = await createOrderGroupChat(order, staff)
    if (AppGlobals.ownConversation) name(order, 'role1', AppGlobals.ownConversation)
  }
  // Also after the group was made: it may have stood already, with somebody else in the role.
  await changeGroupMembers([staff], { groupId: order.group_id })
  name(order, role, candidate)
}
