import { Relation } from '../../src/agreed/Relation.ts'
import type { Ground } from '../ground.ts'
import type { Tie } from '../tables/chats.ts'
import type { Account } from '../tables/people.ts'

/** The official account behind 在线客服. */
export const helpDesk = '100000120'

/** Relations of two users, as the chats show them: friends, requests, messages, orders, follows. */
export class Ties {
  private readonly table
  private readonly byFirst
  private readonly bySecond

  constructor(private readonly server: Ground) {
    this.table = server.store.tables.ties
    this.byFirst = this.table.indexBy((tie) => tie.pair[0])
    this.bySecond = this.table.indexBy((tie) => tie.pair[1])
  }

  between(one: string, other: string): Tie {
    const pair: Tie['pair'] = one < other ? [one, other] : [other, one]
    return this.table.get(pair.join(' ')) ?? { pair, areFriends: false, haveMet: false }
  }

  change(tie: Tie, values: Partial<Tie>) {
    this.table.put({ ...tie, ...values })
  }

  /** Ends the friendships and requests of a user. Former friends still count as users who have met. */
  endFriendships(username: string) {
    for (const tie of this.of(username)) {
      const haveMet = tie.haveMet || tie.areFriends
      this.change(tie, { areFriends: false, haveMet, askedBy: undefined, requestId: undefined })
    }
  }

  friendsOf(username: string): Account[] {
    const friends = this.of(username).filter((tie) => tie.areFriends)
    return friends.flatMap(({ pair }) => this.account(pair[0] === username ? pair[1] : pair[0]))
  }

  /** All users with a relation to this one, apart from one-sided follows. */
  circleOf(username: string): { account: Account; relation: number }[] {
    const { relations } = this.server
    const names = new Set([
      ...this.of(username).flatMap(({ pair }) => pair),
      ...relations.ordersAsCustomer(username).map((order) => order.photographer),
      ...relations.ordersAsPhotographer(username).map((order) => order.customer),
      ...relations.followsOf(username).map((follow) => follow.target),
    ])
    names.delete(username)
    return [...names]
      .flatMap((name) => this.account(name))
      .map((account) => ({ account, relation: this.relation(username, account.username) }))
      .filter(({ relation }) => ![0, Relation.followed, Relation.follower].includes(relation))
  }

  relation(me: string, other: string): number {
    const { relations, store } = this.server
    const { askedBy, areFriends, haveMet } = this.between(me, other)
    if (askedBy === other) return Relation.hasAsked
    const hadOrder = (customer: string, photographer: string) =>
      relations.ordersAsCustomer(customer).some((order) => order.photographer === photographer)
    const holds = [
      askedBy === me && Relation.asked,
      areFriends && Relation.friends,
      (hadOrder(me, other) || hadOrder(other, me)) && Relation.order,
      haveMet && (other === helpDesk ? Relation.helpDesk : Relation.wrote),
      store.tables.follows.has(`${me} ${other}`) && Relation.followed,
      store.tables.follows.has(`${other} ${me}`) && Relation.follower,
    ]
    return holds.reduce<number>((sum, bit) => sum + (bit || 0), 0)
  }

  private of(username: string) {
    return [...this.byFirst(username), ...this.bySecond(username)]
  }

  private account(username: string) {
    return this.server.store.tables.accounts.get(username) ?? []
  }
}
