import { crewFields } from '@/agreed/groupRoles'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { useTableValue } from '@/im/useTableValue'
import type { OrderDetail } from '@/models/OrderDetail'
import { TeamRoles } from '@/models/TeamRoles'
import { photographerOf } from './orderPeople'

type CrewNames = Partial<Pick<OrderDetail, (typeof crewFields)[CrewRole] | `${(typeof crewFields)[CrewRole]}_nickname`>>
type CrewRole = keyof typeof crewFields

/** In the order in which pages show them. */
const titles: [role: CrewRole, title: string][] = [
  ['role1', '摄影师'],
  ['role3', '化妆师'],
  ['role4', '后期'],
  ['role6', '助理'],
  ['role5', '场地'],
  ['role2', '服装'],
]

/** The crew of an order's group chat, from the phone's database, in the fields that an order has for it. */
export async function crewOfGroup(groupId: string): Promise<CrewNames> {
  const group = await ChatContactDao.findByUsername(groupId)
  const { creator, ...roles } = TeamRoles.fromMapText(group?.member_roles)
  const members = await ChatContactDao.listGroupMembers(groupId, { includeGroup: false })
  const find = (username?: string) => members.find((member) => username && member.username === username)
  const holders = titles.flatMap(([role]) => {
    // The creator of the group is the photographer, unless the group names another one.
    const { username, nickname } = find(roles[role]) ?? ((role === 'role1' && find(creator)) || {})
    const field = crewFields[role]
    return username ? [[field, username] as const, [`${field}_nickname`, nickname] as const] : []
  })
  return Object.fromEntries(holders)
}

/** The crew of a shoot, with an entry for each role. If the order names no crew, it is read from its group chat. */
export function useCrew(order: OrderDetail) {
  const isNamed = Object.values(crewFields).some((field) => order[field])
  const found = useTableValue(
    async (group) => (group ? crewOfGroup(group) : undefined),
    isNamed ? undefined : order.group_id,
  )
  const names: CrewNames = isNamed ? order : { ...found }
  return titles.map(([role, title]) => {
    const nickname = names[`${crewFields[role]}_nickname`]
    return { role, title, nickname: nickname || (role === 'role1' ? photographerOf(order).nickname : undefined) }
  })
}
