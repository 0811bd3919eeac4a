import { groupRoleNames } from '../../src/agreed/groupRoles.ts'
import { hashOf } from '../drawing/chance.ts'
import { drawGroupFace } from '../drawing/drawGroupFace.ts'
import type { Ground } from '../ground.ts'
import { shortWork } from '../inTurn.ts'
import type { Group } from '../tables/chats.ts'
import type { Account } from '../tables/people.ts'
import { nameIn } from './chatCommand.ts'
import { keepTogether, personOf } from './frame.ts'

const facesShown = 9

/** Group chats: who belongs to them, and how they look. */
export class Groups {
  private readonly table
  private readonly byOrder

  constructor(private readonly server: Ground) {
    this.table = server.store.tables.groups
    this.byOrder = this.table.indexBy((group) => group.orderId)
    server.pictures.makers.push((address) => this.findPicture(address))
  }

  ofOrder(orderId: string): Group | undefined {
    return this.byOrder(orderId)[0]
  }

  of(username: string): Group[] {
    return this.table.all().filter((group) => group.members.includes(username))
  }

  /** Leaves out banned and unknown users, and repetitions. */
  readMembers(usernames: readonly string[]): string[] {
    const known = usernames.filter((username) => this.account(username)?.isBanned === false)
    return [...new Set(known)]
  }

  /** The roles that members hold. */
  readRoles(roles: Record<string, unknown>, members: readonly string[]): Record<string, string> {
    const holders = Object.keys(groupRoleNames).map((role) => [role, nameIn(roles[role])] as const)
    return Object.fromEntries(holders.filter(([, username]) => members.includes(username)))
  }

  people(usernames: readonly string[]) {
    return usernames.flatMap((username) => this.account(username) ?? []).map(personOf)
  }

  /** What the lists tell of a group. */
  summary(group: Group) {
    const { id, name, lastSentAt } = group
    const time = lastSentAt ? { last_send_tm: lastSentAt } : {}
    return { gid: id, gname: name, photo_url: this.photoOf(group), ...time }
  }

  /**
   * Only the two sides of an order learn that the group belongs to it. By this they hear of the shoot, even if one has blocked the
   * other.
   */
  record(group: Group, viewer: string) {
    const order = this.sidesOf(group).includes(viewer) ? { order_id: group.orderId } : {}
    return { ...this.summary(group), ...order, roles: group.roles, members: this.people(group.members) }
  }

  /** The photographer and the customer of its order. */
  sidesOf({ orderId = '' }: Group): string[] {
    const order = this.server.store.tables.orders.get(orderId)
    return order ? [order.photographer, order.customer] : []
  }

  ownerOf({ members }: Group): string {
    return keepTogether(this.account(members[0] ?? '')?.nickname ?? '')
  }

  /** The address holds a hash of the avatars on the picture, so that phones load a changed one. Empty if no member has an avatar. */
  photoOf(group: Group): string {
    const faces = this.facesOf(group).join()
    if (!faces.replaceAll(',', '')) return ''
    return `files/group/${group.id}-${hashOf(faces).toString(36)}.jpg`
  }

  private facesOf({ members }: Group): string[] {
    return members.slice(0, facesShown).map((username) => this.account(username)?.photo ?? '')
  }

  private findPicture(address: string) {
    const [, id = ''] = /^files\/group\/(g\d+)-/.exec(address) ?? []
    const group = this.table.get(id)
    if (!group || this.photoOf(group) !== address) return undefined
    return async () => {
      const read = this.facesOf(group).map((face) => this.server.pictures.read(`${face}_160x160`))
      const faces = (await Promise.all(read)).filter((face) => face !== undefined)
      return shortWork(() => drawGroupFace(faces))
    }
  }

  private account(username: string): Account | undefined {
    return this.server.store.tables.accounts.get(username)
  }
}
