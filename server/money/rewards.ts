import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { received } from '../../src/agreed/OrderStatus.ts'
import { officialNotices } from '../../src/agreed/officialNotices.ts'
import { share } from '../../src/agreed/prices.ts'
import type { Notices } from '../chat/notices.ts'
import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { isByLink } from '../orders/firstOrder.ts'
import type { Accounts } from '../people/accounts.ts'
import type { Order } from '../tables/orders.ts'
import type { Ledger } from './ledger.ts'
import { moneyText } from './moneyTexts.ts'

export interface RewardParts extends Ground {
  readonly accounts: Accounts
  readonly ledger: Ledger
  readonly notices: Notices
}

/** Of an order's price, in percent. */
const friendsReward = 3
/** The sales that an invited photographer has to reach, and the reward that both then get. In fen. */
const photographersGoal = 1000_00
const photographersReward = 100_00

/** Idempotent: each user gets a reward once for the same reason. */
function reward(server: RewardParts, reason: string, winners: readonly string[], amount: number) {
  const { ledger, notices, clock, store } = server
  for (const winner of winners) {
    const key = `reward ${reason} ${winner}`
    if (ledger.isBooked(key) || amount === 0 || store.tables.accounts.get(winner)?.isBanned !== false) continue
    ledger.move(key, 'platform', `reward ${winner}`, amount)
    const content = `恭喜您，活动奖励${moneyText(amount)}元已到账，可在「我的—邀请返佣」提现。`
    notices.tell(winner, 'activity', { type: officialNotices.written, content, tm: timeText(clock.now()) })
  }
}

/** Who invited a user with a code of this kind. */
function inviterOf({ store, accounts }: RewardParts, username: string, kind: 'customer' | 'photographer') {
  const code = store.tables.accounts.get(username)?.invitedWith
  return code ? accounts.ofCode(code, kind)?.username : undefined
}

/** Direct sales earn no reward, and an order by a friend's link has one of its own. */
const countsForInviter = (order: Order) => !isByLink(order)

/** Pays the rewards for shared links and invitations, once the photos of an order are accepted. */
export function rewardFriends(server: RewardParts, order: Order) {
  const { relations } = server
  const { id, customer, photographer, sharer, activity, total } = order
  const part = share(total, friendsReward)
  const friend = countsForInviter(order) ? inviterOf(server, customer, 'customer') : undefined
  // Who shared the series may also have invited the customer, and gets one reward for the same order.
  const isInviter = friend !== undefined && friend === sharer && rewardOf(server, `friend ${customer}`, friend) === 0
  if (sharer && !isInviter) {
    // On a first order, the customer has had the discount instead.
    const winners = activity === BookingSource.friendsLink ? [customer, sharer] : [sharer]
    reward(server, `share ${id}`, winners, part)
  }
  if (friend) reward(server, `friend ${customer}`, [customer, friend], part)

  const inviter = inviterOf(server, photographer, 'photographer')
  if (!inviter) return
  const before = relations
    .ordersAsPhotographer(photographer)
    .filter((other) => other.id !== id && received.includes(other.status))
  const sum = before.reduce((all, { total: price }) => all + price, total)
  if (sum >= photographersGoal) {
    reward(server, `photographer ${photographer}`, [photographer, inviter], photographersReward)
  }
}

/** The reward that a user got for this reason. */
export const rewardOf = ({ ledger }: RewardParts, reason: string, winner: string): number =>
  ledger.amountOf(`reward ${reason} ${winner}`)

/** The first of these orders whose photos were received. */
export function firstReceived({ ledger }: RewardParts, orders: readonly Order[]): Order | undefined {
  const receivedAt = ({ id }: Order) => ledger.timeOf(`income ${id}`) ?? Number.POSITIVE_INFINITY
  return orders.toSorted((one, other) => receivedAt(one) - receivedAt(other))[0]
}

/** The order that earned the reward for an invited customer; before that, the first one. */
export const rewardedOrder = (server: RewardParts, orders: readonly Order[]): Order | undefined =>
  firstReceived(server, orders.filter(countsForInviter)) ?? firstReceived(server, orders)
