/*
 * Answers chat commands that list, make and change groups, and HTTP requests that reuse the same
 * commands through `act`. A change first passes the checks of size, friendship and daily
 * allowance, then `keep` stores it and announces the order, and `tell` sends the frames. The first
 * entry of a group's `members` is its owner, so whatever builds that list must keep its order.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { beginningOf } from '../../src/agreed/characters.ts'
import { Refusal } from '../call.ts'
import { type ChatCommand, ChatRefusal, nameIn } from '../chat/chatCommand.ts'
import type { FrameDraft } from '../chat/mailboxes.ts'
import { day } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { announceOrder } from '../orders/orderCards.ts'
import { findOwnOrder } from '../orders/orderParties.ts'
import { soundsOfficial } from '../people/nickname.ts'
import { Allowance } from '../store/Allowance.ts'
import type { Group } from '../tables/chats.ts'
import type { Order } from '../tables/orders.ts'
import type { Account } from '../tables/people.ts'

const mostMembers = 500
const longestName = 50

/**
 * Takes the complete list after the change, owner included: 500 pass, 501 are refused.
 */
const checkSize = (members: readonly string[]) => {
  if (members.length > mostMembers) throw new ChatRefusal(`群聊最多${mostMembers}人`)
}

/** Group chats: making them, and who belongs to them. */
export function chatGroupsArea(server: LocalServer) {
  const { chat, store, ids, groups, ties } = server
  const { groups: table, orders } = store.tables
  /** People put into groups in a day: their phones load all their groups at each connection, and nobody asks them before. */
  const allowance = new Allowance({ account: 2000, address: 20_000, basic: 50 }, day)

  // An unknown group and one without the caller get the same refusal.
  const findOwn = (command: ChatCommand, key: string) => {
    const group = table.get(command.text(key))
    if (!group?.members.includes(command.me.username)) throw new ChatRefusal('你已不在当前聊天成员中!')
    return group
  }

  chat.onQuestion('lista', ({ me }) => ({
    gall: groups.of(me.username).map((group) => groups.record(group, me.username)),
  }))

  chat.onQuestion('listg', ({ me }) => ({
    groups: groups.of(me.username).map((group) => ({ ...groups.summary(group), creator: groups.ownerOf(group) })),
  }))

  chat.onQuestion('listm', (command) => groups.record(findOwn(command, 'gid'), command.me.username))

  /** The sender gets no other answer than their own copy, which has the id of the command. */
  const tell = ({ me, msgid }: ChatCommand, members: Iterable<string>, frame: FrameDraft) => {
    // Copied first, because the members are gone through more than once and may come as any
    // iterable.
    const all = [...members]
    if (all.includes(me.username)) chat.send(me.username, { ...frame, msgid }, { author: me.username })
    chat.sendToAll(
      all.filter((username) => username !== me.username),
      frame,
    )
  }

  // Tells just the people who changed, each with 'add' or 'del', but the complete roles and the
  // current photo.
  const changeFrame = ({ me }: ChatCommand, group: Group, changes: Map<string, string>): FrameDraft => ({
    ctrl: 'adx',
    from: me.username,
    to: group.id,
    gid: group.id,
    photo_url: groups.photoOf(group),
    roles: group.roles,
    members: groups.people([...changes.keys()]).map((person) => ({ ...person, op: changes.get(person.username) })),
  })

  /** Pages of an order show its team, so they load anew when its group changes. */
  const keep = (changed: Group): Group => {
    // A group without an order, or whose order is not found, is stored without an announcement.
    const group = table.put(changed)
    const order = group.orderId && orders.get(group.orderId)
    if (order) announceOrder(server, order, ['customer', 'photographer'])
    return group
  }

  const findOrder = (command: ChatCommand): Order | undefined => {
    if (!command.text('order_id')) return undefined
    // An order that does not exist fails this check as well, since neither side then equals the
    // caller. Undefined is returned only if no order was named.
    const order = orders.get(command.text('order_id'))
    const { username } = command.me
    if (order?.customer !== username && order?.photographer !== username) throw new ChatRefusal('订单不存在')
    return order
  }

  /** Only friends of the photographer can join the group of an order. Else it would be a way to write to strangers. */
  const checkTeam = (photographer: string, before: readonly string[], members: Iterable<string>) => {
    // People in `before` are exempt. Callers put both sides of the order there, so the customer
    // need not be a friend.
    const mayCome = (username: string) => before.includes(username) || ties.between(photographer, username).areFriends
    if (![...members].every(mayCome)) throw new ChatRefusal('只能邀请你的好友加入拍摄群')
  }

  // Charges only those who are not in `before`; staying or leaving costs nothing.
  const countNewcomers = (before: readonly string[], members: Iterable<string>) =>
    allowance.take([...members].filter((username) => !before.includes(username)).length)

  /** An order has one group, owned by the photographer: a second `addg` adds its members there. */
  chat.onDeed('addg', (command) => {
    const { me } = command
    const order = findOrder(command)
    const known = order && groups.ofOrder(order.id)
    // The photographer comes first, which makes them the owner even when the customer sends the
    // command.
    const sides = order ? [order.photographer, order.customer] : []
    // In a plain group the caller comes first and becomes the owner. In a known group the present
    // order stays, and the set below removes repeats: members P, C, A with A and B named give P,
    // C, A, B.
    const before = order ? [...(known?.members ?? []), ...sides] : [me.username]
    // A customer cannot add members.
    const isCustomer = order?.customer === me.username
    const named = isCustomer ? [] : groups.readMembers(command.names('members'))
    const members = [...new Set([...before, ...named])]
    checkSize(members)
    if (order) checkTeam(order.photographer, before, members)
    // Stands after the other checks, so a command that they refuse uses up no allowance.
    countNewcomers(before, members)
    // Later entries win: a role set in the known group beats the one requested. If `role3` is A
    // and the command says B, A stays; an unused role is added.
    const roles = {
      ...(order && { role1: order.photographer, role7: order.customer }),
      ...(!isCustomer && groups.readRoles(command.object('roles'), members)),
      ...known?.roles,
    }
    const gname = beginningOf(command.text('gname'), longestName)
    // Phones name a group without a name after its members.
    const name = soundsOfficial(server, gname) ? '' : gname
    // A known group keeps its id and name, so the name in a repeated `addg` has no effect.
    const base = known ?? { id: ids.next('g'), name, orderId: order?.id }
    const group = keep({ ...base, members, roles })
    // The record depends on the viewer: the sides of an order learn its id, others do not. An
    // empty viewer stands for anyone who is no side.
    const frameFor = (viewer: string) => ({ ctrl: 'addg', from: me.username, ...groups.record(group, viewer) })
    if (!known) {
      // The sender is in exactly one of these two lists, so they get one copy with the id of the
      // command: among the sides for an order, among the rest for a plain group.
      tell(command, sides, frameFor(me.username))
      tell(
        command,
        members.filter((username) => !sides.includes(username)),
        frameFor(''),
      )
      return 'own frame'
    }
    tell(command, [me.username], frameFor(me.username))
    // The others already know the group, so they hear only of additions, and of nothing if nobody
    // is new.
    const added = members.filter((username) => !known.members.includes(username))
    const others = members.filter((username) => username !== me.username)
    if (added.length > 0) {
      tell(command, others, changeFrame(command, group, new Map(added.map((username) => [username, 'add']))))
    }
    return 'own frame'
  })

  chat.onDeed('adx', (command) => {
    const before = findOwn(command, 'to')
    const [owner = ''] = before.members
    const [, customer] = groups.sidesOf(before)
    if (owner !== command.me.username) throw new ChatRefusal('只有群主可以管理群成员')
    // A working copy that changes entry by entry, so adding the same name twice counts once. The
    // stored group stays untouched until `keep`, and a refusal midway changes nothing.
    const members = new Set(before.members)
    const changes = new Map<string, string>()
    for (const entry of command.list('members')) {
      // `Object` turns null or a number into an object, so that a malformed entry can be taken
      // apart without an error.
      const { uid, op } = Object(entry) as { uid?: unknown; op?: unknown }
      const username = nameIn(uid)
      const isNew = op === 'add' && !members.has(username) && groups.readMembers([username]).length > 0
      if (op === 'del' && username === customer) throw new ChatRefusal('不能移出本次拍摄的客人')
      // `delete` runs last and tells whether the person was a member. The owner is ruled out
      // before it, so a group cannot lose its first entry here.
      const isGone = op === 'del' && username !== owner && members.delete(username)
      if (isNew) members.add(username)
      if (isNew || isGone) changes.set(username, String(op))
    }
    // Counts the final list: a full group of 500 may swap ten people in one command.
    checkSize([...members])
    if (before.orderId) checkTeam(owner, before.members, members)
    countNewcomers(before.members, members)
    // Roles that are sent replace all the old ones. If none are sent, the old ones are read again
    // against the new members, which drops those of removed people.
    const roles = command.has('roles') ? command.object('roles') : before.roles
    const group = keep({ ...before, members: [...members], roles: groups.readRoles(roles, [...members]) })
    // Removed members are told, too.
    tell(command, new Set([...before.members, ...members]), changeFrame(command, group, changes))
    return 'own frame'
  })

  /** Runs a command for a request. */
  const act = (me: Account, keys: { cmd: string; [key: string]: unknown }) => {
    // A refusal of the chat becomes one that a request can answer with; other errors pass through
    // unchanged.
    try {
      chat.act(me, keys)
    } catch (error) {
      throw error instanceof ChatRefusal ? new Refusal(Answer.notAllowed, error.message) : error
    }
  }

  /** Adds a member to the group of an order, which is made if there is none yet. */
  server.on('POST', '/orders/add_group_members/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'photographer')
    const [username, role] = [call.text('username'), call.text('role', 5)]
    // This `addg` names no members, so the new group starts with the two sides of the order.
    if (!groups.ofOrder(order.id)) act(call.me, { cmd: 'addg', order_id: order.id })
    // Looked up again, because the line above may have just made the group.
    const group = groups.ofOrder(order.id)
    const members = [{ uid: username, op: 'add' }]
    // `adx` replaces all roles, so the present ones are sent along. If someone else held `role`,
    // it passes to this member.
    act(call.me, { cmd: 'adx', to: group?.id, members, roles: { ...group?.roles, [role]: username } })
  })

  /** Makes a group of the photographer, with the customer in it, the group of an order. */
  server.on('POST', '/orders/group_num/', 'user', (call) => {
    const { id, photographer, customer } = findOwnOrder(server, call, 'photographer')
    const group = table.get(call.text('group_id'))
    // Repeating a request that has succeeded changes nothing and counts as done.
    if (group?.orderId === id) return
    // Covers a missing group as well as one that somebody else owns.
    if (group?.members[0] !== photographer) throw new Refusal(Answer.gone, '群聊不存在')
    if (group.orderId || groups.ofOrder(id)) throw new Refusal(Answer.notAllowed, '已有拍摄群')
    if (!group.members.includes(customer)) throw new Refusal(Answer.notAllowed, '客人不在群聊中')
    // The order's id must be stored before `adx` runs, since that command reads the group anew and
    // treats it as an order's group only then. Its `keep` also announces the order.
    table.put({ ...group, orderId: id })
    // The two sides come last, so they override whoever held these roles in the plain group.
    const roles = { ...group.roles, role1: photographer, role7: customer }
    act(call.me, { cmd: 'adx', to: group.id, roles })
  })
}
