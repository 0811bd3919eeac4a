/*
 * Checks which command frames `changeGroupMembers` sends, and when it sends none.
 * `sendBusinessMessage` is replaced by a spy, so the frames are read from its recorded calls,
 * while the contact table is really written. Changing a group takes two calls, `listm` and then
 * `adx`; creating one takes a single `addg`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { ChatSocketManager, CommandError } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { changeGroupMembers } from './friendCommands'

const ask = vi.spyOn(ChatSocketManager, 'sendBusinessMessage')
const person = (username: string, values: Partial<ChatConversation> = {}) =>
  ChatConversation.of({ username, ...values })

/** The group on the server: another phone has assigned the last role since. */
const onServer = {
  gid: 'g1',
  photo_url: 'g.jpg',
  members: ['100', '1001', '1002'].map((username) => ({ username })),
  roles: { role: '100', role1: '100', role2: '1001', role3: '1002', role4: '1002', role6: '1002' },
}

// The reset also drops recorded calls, on which the exact call lists below depend.
beforeEach(async () => {
  ask.mockReset().mockImplementation(async ({ cmd }) => (cmd === 'listm' ? onServer : { gid: 'g1' }))
  AppGlobals.currentUser = UserProfile.of({ username: '100' })
  // The stored roles lack `role6`, which `onServer` has, so a frame built from the table instead
  // of the server's answer would fail the test.
  const roles = '{role: 100, role1: 100, role2: 1001, role3: 1002, role4: 1002}'
  await ChatContactDao.upsertOne(
    person('g1', { user_type: '2', members: '100,1001,1002', member_roles: roles, photo_url: 'g.jpg' }),
  )
})

// The third value lists the expected member changes in the order they are found. For `role2`, 1001
// holds nothing else and is removed; for `role3`, 1002 still has `role4` and `role6` and stays.
// `undefined` means that the frame carries roles but no `members`.
it.each<[string, Partial<ChatConversation>, string | undefined]>([
  ['adds a user whose name is a part of a member’s name', { username: '10', op: 'add' }, 'add 10'],
  ['replaces a member whose only role another user takes', { username: '1003', role: 'role2' }, 'del 1001 add 1003'],
  ['keeps a member who loses one of several roles', { username: '1003', role: 'role3' }, 'add 1003'],
  ['gives a member another role', { username: '1001', role: 'role5' }, undefined],
  ['removes a member', { username: '1001', op: 'del' }, 'del 1001'],
])('%s', async (_, { username = '', ...values }, changes) => {
  await changeGroupMembers([person(username, values)], { groupId: 'g1' })
  // The last call is the `adx` frame, since `listm` is asked first.
  const [frame] = ask.mock.lastCall ?? []
  const members = frame?.members as { uid: string; op: string }[] | undefined
  expect(members?.map(({ uid, op }) => `${op} ${uid}`).join(' ')).toBe(changes)
  expect(frame?.roles).toEqual({ ...onServer.roles, ...(values.role && { [values.role]: username }) })
})

it('sends no command when nothing would change', async () => {
  const group = { gid: 'g1', photo_url: 'g.jpg' }
  expect(await changeGroupMembers([person('1002', { role: 'role3' })], { groupId: 'g1' })).toEqual(group)
  expect(await changeGroupMembers([person('1002', { op: 'add' })], { groupId: 'g1' })).toEqual(group)
  expect(ask.mock.calls).toEqual([[{ cmd: 'listm', gid: 'g1' }], [{ cmd: 'listm', gid: 'g1' }]])
})

it('creates no new group in place of one that the server refuses', async () => {
  ask.mockRejectedValue(new CommandError('refused', '你已不在当前聊天成员中!'))
  await expect(changeGroupMembers([person('1003', { op: 'add' })], { groupId: 'g2' })).rejects.toThrow('你已不在')
  expect(ask).toHaveBeenCalledExactlyOnceWith({ cmd: 'listm', gid: 'g2' })
})

it('asks for the same new group again by the same command until it is answered', async () => {
  ask.mockRejectedValueOnce(new CommandError('unanswered'))
  await expect(changeGroupMembers([person('100'), person('1001'), person('1002')])).rejects.toThrow('unanswered')
  const again = [person('100'), person('1002'), person('1001')]
  // Other people get a new id and leave the lost one waiting. The first `again` reuses it despite
  // the changed order, because the names are sorted; its answer clears the id, so the second
  // `again` gets a fresh one.
  for (const people of [[person('100'), person('1001')], again, again]) await changeGroupMembers(people)
  const [lost, other, repeated, next] = ask.mock.calls.map(([{ msgid }]) => msgid)
  expect(repeated).toBe(lost)
  expect(new Set([lost, other, next])).toHaveLength(3)
})

it('lets the server name the photographer when the customer creates the group of an order', async () => {
  // With the customer (`role7`) first, no `role1` is sent; below, 100 comes first without a role
  // and gets `role1`.
  await changeGroupMembers([person('100', { role: 'role7' })], { orderId: '1' })
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ order_id: '1', roles: { role7: '100' } }))
  await changeGroupMembers([person('100'), person('1001', { role: 'role7' })], { orderId: '1' })
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ roles: { role1: '100', role7: '1001' } }))
})
