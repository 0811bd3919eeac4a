/*
 * Runs group chats end to end: phones with open chat sockets send commands to a test server, and
 * the tests compare both the answers and the frames that other phones receive. The cases cover
 * plain groups, groups of orders, the daily limit on newcomers, and the HTTP requests that change
 * the same groups. Several steps build on the state left by the ones before, so their order
 * matters.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { TestPhone } from '../chat/testPhone.ts'
import { startTestServer, Visitor } from '../testing.ts'

/**
 * In the sample data, `fish` is the customer and `deer` the photographer of the orders used here.
 * `dew` and `river` can join a group of such an order, so they must be friends of `deer`.
 */
const fish = '100000301'
const deer = '100000201'
const dew = '100000209'
const river = '100000210'
/** No friend of either side of the order. */
const noFriend = '100000302'

/**
 * Each phone logs in through a `Visitor` of its own, so several accounts are connected at once.
 * The returned `visitor` is separate and serves plain requests.
 */
async function start() {
  const { server, address, visitor } = await startTestServer()
  const phoneOf = async (username: string) => {
    const browser = new Visitor(address)
    await browser.login(username)
    return TestPhone.open(address, browser)
  }
  return { server, visitor, phoneOf }
}

/**
 * Joins people into one text, such as 'add 1 del 2', so a comparison checks their order as well.
 */
const names = (people: { username: string; op?: string }[]) =>
  people.map(({ username, op }) => (op ? `${op} ${username}` : username)).join(' ')

it('makes a group once, and lets its owner alone change it', async () => {
  const { visitor, phoneOf } = await start()
  const [owner, member, newcomer] = await Promise.all([phoneOf(fish), phoneOf(dew), phoneOf(river)])
  // The list holds a repeat, an unknown name and an object that cannot be turned into text. The
  // group must come out with the owner and `dew` alone, and without `role4`.
  const wanted = {
    cmd: 'addg',
    msgid: `${Date.now()}000`,
    gname: '周末',
    members: [dew, dew, '1', { toString: 1 }],
    roles: { role3: dew, role4: { toString: 1 } },
  }
  const made = await owner.ask(wanted)
  expect(made).toMatchObject({ ctrl: 'addg', msgid: wanted.msgid, gname: '周末', roles: { role3: dew } })
  expect(names(made.members)).toBe(`${fish} ${dew}`)
  // The same `msgid` sent again gives the group already made, not a second one.
  expect((await owner.ask(wanted)).gid).toBe(made.gid)
  const { gid } = await member.next((frame) => frame.ctrl === 'addg')
  expect(gid).toBe(made.gid)
  expect((await visitor.fetch(`/${made.photo_url}`)).headers.get('content-type')).toBe('image/jpeg')

  // The owner is among those to be removed. That entry is ignored, so the answer lists just the
  // two others.
  const changes = {
    cmd: 'adx',
    to: gid,
    members: [river, fish, dew].map((uid) => ({ uid, op: uid === river ? 'add' : 'del' })),
  }
  expect((await member.ask(changes)).ctrl).toBe('err')
  const changed = await owner.ask(changes)
  expect(names(changed.members)).toBe(`add ${river} del ${dew}`)
  // The command names no roles, so the old ones are kept for those who remain; `role3` goes
  // together with `dew`.
  expect(changed.roles).toEqual({})
  expect(changed.photo_url).not.toBe(made.photo_url)
  for (const phone of [member, newcomer])
    expect(await phone.next((frame) => frame.ctrl === 'adx')).toMatchObject({ gid })

  // The removed member can no longer write or list the members, while the newcomer can do so at
  // once.
  const message = { cmd: 'group', to: gid, msgtype: '1', data: '还在吗' }
  expect((await member.ask(message)).data).toBe('你已不在当前聊天成员中!')
  expect((await newcomer.ask(message)).ctrl).toBe('ack')
  expect(await owner.next((frame) => frame.ctrl === 'group')).toMatchObject({ from: river, to: gid, data: '还在吗' })
  const { gall } = await newcomer.ask({ cmd: 'lista' })
  expect(gall).toContainEqual(expect.objectContaining({ gid, last_send_tm: expect.any(String) }))
  expect((await member.ask({ cmd: 'listm', gid })).ctrl).toBe('err')
})

it('gives an order one group, which belongs to the photographer', async () => {
  const { server, phoneOf } = await start()
  // Both sides of this order can open its group; which of them asks first does not change who owns
  // it.
  const order = server.relations.ordersAsCustomer(fish).find(({ status }) => status === '5')
  const [customer, photographer, stranger] = await Promise.all([phoneOf(fish), phoneOf(deer), phoneOf(river)])
  const wanted = { cmd: 'addg', gname: '', order_id: order?.id }
  expect((await stranger.ask({ ...wanted, members: [] })).ctrl).toBe('err')
  // The customer can neither add members nor give roles.
  const first = await customer.ask({ ...wanted, members: [fish, noFriend], roles: { role1: fish } })
  // The customer sent the command, yet the photographer stands first and so owns the group. The
  // customer's extra member and role are dropped without a refusal.
  expect(first.from).toBe(fish)
  expect(names(first.members)).toBe(`${deer} ${fish}`)
  expect(first).toMatchObject({ roles: { role1: deer, role7: fish }, order_id: order?.id })
  // The second `addg` finds the existing group and extends it. The customer hears of it as a
  // change, `adx`, not as a new group.
  const second = await photographer.ask({ ...wanted, members: [dew], roles: { role3: dew } })
  expect(second).toMatchObject({ gid: first.gid, roles: { role1: deer, role7: fish, role3: dew } })
  expect(names((await customer.next((frame) => frame.ctrl === 'adx')).members)).toBe(`add ${dew}`)
  // Open pages load the order anew, for it shows the team.
  await customer.next(({ ctrl, data }) => ctrl === 'order' && data.order_id === order?.id)

  // A stranger to the photographer is refused by either command, and the customer cannot be
  // removed. Adding `river` succeeds, which the next check needs.
  const change = (uid: string, op: string) => photographer.ask({ cmd: 'adx', to: first.gid, members: [{ uid, op }] })
  expect((await photographer.ask({ ...wanted, members: [noFriend] })).ctrl).toBe('err')
  expect((await change(noFriend, 'add')).ctrl).toBe('err')
  expect((await change(fish, 'del')).ctrl).toBe('err')
  expect((await change(river, 'add')).ctrl).toBe('adx')
  // Only the two sides learn that the group belongs to an order.
  const ofOrder = async (phone: TestPhone) => (await phone.ask({ cmd: 'listm', gid: first.gid })).order_id
  expect([await ofOrder(customer), await ofOrder(photographer), await ofOrder(stranger)]).toEqual([
    order?.id,
    order?.id,
    undefined,
  ])
})

it('limits how many people an account puts into groups in a day, but makes the groups of its orders', async () => {
  const { server, phoneOf } = await start()
  const order = server.relations.ordersAsCustomer(fish).find(({ status }) => status === '5')
  const photographer = await phoneOf(deer)
  // Banned accounts and `deer` are left out, so that each name in a slice counts as a newcomer.
  const known = server.store.tables.accounts.all().filter(({ isBanned, username }) => !isBanned && username !== deer)
  const others = known.map(({ username }) => username)
  const make = async (count: number) =>
    (await photographer.ask({ cmd: 'addg', gname: '', members: others.slice(0, count) })).gid
  // Four groups of 480 and one of 70 make 1990 newcomers, ten below the daily 2000.
  const groups = [await make(480), await make(480), await make(480), await make(480), await make(70)]
  expect(groups).toEqual(Array(5).fill(expect.any(String)))
  const change = (count: number, op: string) =>
    photographer.ask({ cmd: 'adx', to: groups[4], members: others.slice(0, count).map((uid) => ({ uid, op })) })
  // Of eighty people, ten are new there.
  expect([(await change(80, 'add')).ctrl, (await change(1, 'del')).ctrl]).toEqual(['adx', 'adx'])
  // The ten new people used up the allowance, and the removal gave nothing back. Even returning
  // the removed person would be number 2001. The group of an order still succeeds below, because
  // its two sides do not count.
  expect([(await change(1, 'add')).data, await make(1)]).toEqual(['操作过于频繁，请稍后再试', undefined])
  expect((await photographer.ask({ cmd: 'addg', gname: '', order_id: order?.id, members: [deer, fish] })).ctrl).toBe(
    'addg',
  )
})

it('changes the group of an order by requests, too', async () => {
  const { server, visitor, phoneOf } = await start()
  // The first order gets its group from the request that adds a member; the second has an existing
  // group bound to it.
  const [first, second] = server.relations.ordersAsCustomer(fish).filter(({ status }) => status === '5')
  await visitor.login(deer)
  const add = async (username: string) => {
    const member = { order_id: first?.id ?? '', username, role: 'role3' }
    return (await visitor.post('/orders/add_group_members/', member)).ret
  }
  // The first call also makes the group. The refused second call leaves neither its member nor its
  // role behind.
  expect([await add(dew), await add(noFriend)]).toEqual([Answer.done, Answer.notAllowed])
  expect(server.groups.ofOrder(first?.id ?? '')).toMatchObject({ members: [deer, fish, dew], roles: { role3: dew } })

  const photographer = await phoneOf(deer)
  const make = async (members: string[]) => (await photographer.ask({ cmd: 'addg', gname: '', members })).gid
  const bind = async (group_id: string) =>
    (await visitor.post('/orders/group_num/', { order_id: second?.id ?? '', group_id })).ret
  const group = await make([fish])
  // A group without the customer cannot be bound. The one with `fish` can, and gains the roles of
  // both sides.
  expect([await bind(await make([dew])), await bind(group)]).toEqual([Answer.notAllowed, Answer.done])
  expect(server.groups.ofOrder(second?.id ?? '')).toMatchObject({ id: group, roles: { role1: deer, role7: fish } })
})
