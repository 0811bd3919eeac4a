/*
 * Keeps the ties between users and answers searches for people. The state of a pair lies in its
 * tie: whether they are friends, who has asked, and the id of the open request, which leads to the
 * letter in the mailbox. The commands change the tie and the letter together, so that no request
 * is left in a mailbox once it is replaced or accepted. Questions only read, apart from the count
 * of searches by phone number.
 */
import { beginningOf } from '../../src/agreed/characters.ts'
import { messageKinds } from '../../src/agreed/messageKinds.ts'
import { type ChatCommand, ChatRefusal } from '../chat/chatCommand.ts'
import { personOf } from '../chat/frame.ts'
import { hour } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { Tries } from '../people/tries.ts'
import { followedRecord } from '../records/followedRecord.ts'
import type { Tie } from '../tables/chats.ts'
import type { Account } from '../tables/people.ts'

/**
 * A longer greeting is cut to this length, not refused.
 */
const longestGreeting = 200
/** Rate limit for searches by phone number, so that a user cannot try thousands to learn whose they are. */
const numbersInAnHour = 30

/** Friends, requests for friendship, and finding people. */
export function chatPeopleArea(server: LocalServer) {
  const { chat, store, ties, accounts } = server
  const table = store.tables.accounts
  const searches = new Tries(server, numbersInAnHour, hour)

  const circleOf = ({ me }: ChatCommand) =>
    ties.circleOf(me.username).map(({ account, relation }) => ({ ...personOf(account), relation }))

  // Asking, accepting and deleting all begin here, so none of them works on a banned user or on
  // oneself.
  const findOther = (command: ChatCommand) => {
    const other = table.get(command.text('to'))
    if (!other || other.isBanned || other.username === command.me.username) throw new ChatRefusal('没有此用户')
    return { other, tie: ties.between(command.me.username, other.username) }
  }

  const tellAccepted = (asker: string, friend: string) => {
    chat.send(asker, { ctrl: 'acceptf', from: friend, to: asker })
  }

  /** Tells the user's other phones. Older apps ignore `relation`, and learn it from the lists at their next connection. */
  const tellOwnPhones = ({ me, session }: ChatCommand, other: Account) => {
    // The relation is read at this moment, so call this after the tie has been changed.
    const friend = { ...personOf(other), relation: ties.relation(me.username, other.username) }
    chat.send(me.username, { ctrl: 'relation', friend }, { receivedBy: session })
  }

  const dropRequest = (tie: Tie) => {
    // Trying both mailboxes spares finding out which of the two was asked.
    for (const owner of tie.pair) chat.mailboxes.remove(owner, String(tie.requestId))
  }

  const makeFriends = (tie: Tie) => {
    // Must come first, as the next step clears the id by which the letter is found.
    dropRequest(tie)
    ties.change(tie, { areFriends: true, askedBy: undefined, requestId: undefined })
  }

  chat.onQuestion('search', (command) => {
    const { username } = command.me
    const wanted = command.text('data').trim()
    const isNumber = /^1\d{10}$/.test(wanted)
    // The limit goes by user name alone, with an empty address, so changing the network does not
    // give a user more tries.
    if (isNumber && !searches.admit({ address: '', name: username }, username))
      throw new ChatRefusal('查找次数过多，请稍后再试')
    const found = isNumber ? accounts.ofMobile(wanted) : table.get(wanted)
    const isShown = found && !found.isBanned && found.username !== username
    // A banned user, the searching user and nobody at all look the same: an empty `user`, not a
    // refusal.
    return { user: isShown ? personOf(found) : {} }
  })

  chat.onQuestion('listf', ({ me }) => ({
    friends: ties
      .friendsOf(me.username)
      .map((friend) => ({ ...personOf(friend), relation: ties.relation(me.username, friend.username) })),
  }))
  // `has_requests`: all open friend requests are in the list, so phones drop the others.
  chat.onQuestion('listf_ex', (command) => ({ friends: circleOf(command), has_requests: true }))
  chat.onQuestion('fetch_user', (command) => ({ users: circleOf(command) }))

  /** Two users who ask each other become friends at once. */
  chat.onDeed('askf', (command) => {
    const { me, msgid } = command
    const { other, tie } = findOther(command)
    if (tie.areFriends) return 'ack'
    // The other user has asked already, so this request counts as a yes. Both are told, each with
    // the other as `from`.
    if (tie.askedBy === other.username) {
      makeFriends(tie)
      tellAccepted(me.username, other.username)
      tellAccepted(other.username, me.username)
      return 'ack'
    }
    // Here the open request, if there is one, is the user's own. Asking again replaces it, so the
    // other user does not collect several.
    dropRequest(tie)
    const data = beginningOf(command.text('data'), longestGreeting)
    const request = { ctrl: 'askf', msgid, from: me.username, to: other.username, msgtype: messageKinds.text, data }
    const sent = chat.send(other.username, { ...request, friend: personOf(me) }, { author: me.username })
    // Without this id the letter could not be taken back later.
    ties.change(tie, { askedBy: me.username, requestId: sent.msgid })
    return 'ack'
  })

  chat.onDeed('acceptf', (command) => {
    const { other, tie } = findOther(command)
    // The asker cannot accept their own request: `askedBy` must name the other user.
    if (tie.askedBy !== other.username) throw new ChatRefusal('没有好友请求')
    makeFriends(tie)
    tellAccepted(other.username, command.me.username)
    tellOwnPhones(command, other)
    return 'ack'
  })

  chat.onDeed('deletef', (command) => {
    const { other, tie } = findOther(command)
    if (tie.areFriends) {
      // `haveMet` keeps the two in each other's lists after the friendship. Nothing is sent to the
      // former friend here; only the user's own phones are told.
      ties.change(tie, { areFriends: false, haveMet: true })
      tellOwnPhones(command, other)
    }
    return {}
  })

  /** Friends whom a photographer can add to the team of an order. */
  server.on('GET', '/orders/add_group_members/', 'photographer', (call) => {
    // A ban does not end a friendship, so banned friends are taken out here, before the list is
    // cut into pages.
    const friends = ties.friendsOf(call.me.username).filter((friend) => !friend.isBanned)
    const sorted = friends.sort((one, other) => one.nickname.localeCompare(other.nickname, 'zh'))
    return pageOf(call, sorted).map((friend) => ({ ...followedRecord(server, friend, call.me), can_at: '1' }))
  })
}
