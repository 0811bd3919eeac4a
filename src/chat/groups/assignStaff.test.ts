/*
 * Runs `assignStaff` against the server of `startTestChat` and looks into that server's tables for
 * the outcome. It is one continuous story: each step builds on the group and the order that the
 * previous one left, so the steps cannot be reordered.
 */
import { expect, it } from 'vitest'
import { third as photographer, startTestChat } from '@/im/startTestChat'
import { OrderDetail } from '@/models/OrderDetail'
import { StaffCandidate } from '@/models/StaffCandidate'
import { assignStaff } from './assignStaff'

const candidate = (username: string, nickname: string) => StaffCandidate.of({ username, nickname })
const bailu = candidate('100000209', '白露')
const hechuan = candidate('100000210', '何川')

it('creates the group of an order with the first member of its team, and changes that group from then on', async () => {
  const { server, signIn } = await startTestChat()
  await signIn(photographer)
  for (const { username = '' } of [bailu, hechuan])
    server.ties.change(server.ties.between(photographer, username), { areFriends: true })
  const { orders, groups } = server.store.tables
  const [booked] = orders.all()
  if (!booked) throw new Error('There are no orders')
  // A copy of a stored order under a new id, with the signed-in photographer. The customer stays
  // the same and is expected in the group later.
  const { id: order_id, customer: consumer_id } = orders.put({ ...booked, id: 'new', photographer })
  let order = OrderDetail.of({ order_id, consumer_id, nickname: '小鱼', begin_datetime: '2026-07-04 09:30:00' })
  // A function, because the group does not exist yet and its roles change with each step.
  const rolesNow = () => groups.get(order.group_id ?? '')?.roles

  // Lays the result over the order, as a caller would. From the second call on, the order
  // therefore has a `group_id`.
  const assign = async (role: string, candidate: StaffCandidate) => {
    order = OrderDetail.of({ ...order, ...(await assignStaff(order, role, candidate)) })
  }

  await assign('role1', bailu)
  // These two are in the group from its creation, without being assigned.
  const parties = { role: photographer, role7: consumer_id }
  expect(rolesNow()).toEqual({ ...parties, role1: bailu.username })
  expect(order).toMatchObject({ camerist_staff: bailu.username, camerist_staff_nickname: '白露' })

  await assign('role4', hechuan)
  expect(rolesNow()).toEqual({ ...parties, role1: bailu.username, role4: hechuan.username })
  expect(order).toMatchObject({ later_staff_nickname: '何川', camerist_staff_nickname: '白露' })

  // A list that was loaded before does not know of the group.
  const old = OrderDetail.of({ order_id, consumer_id, nickname: '小鱼' })
  // Without a `group_id` the creation is asked for again. The existing group is kept, as `role1`
  // shows, and `role4` passes from 何川 to 白露, who now has both.
  await assignStaff(old, 'role4', bailu)
  expect(rolesNow()).toEqual({ ...parties, role1: bailu.username, role4: bailu.username })

  const group = groups.get(order.group_id ?? '')
  // Reversing the members takes the photographer from the first place, which belongs to the owner,
  // so the next change is refused.
  if (group) groups.put({ ...group, members: group.members.toReversed() })
  await expect(assign('role5', hechuan)).rejects.toThrow('只有群主可以管理群成员')
})
