import { isMedia, messageKinds } from '@/agreed/messageKinds'
import { Relation } from '@/agreed/Relation'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { toMapText } from '@/core/parseMapString'
import { bubbleSizeText } from '@/im/bubbleSize'
import { buildOrderNotice } from '@/im/buildOrderNotice'
import { chatIdOf } from '@/im/chatId'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { frameTime } from '@/im/frameTime'
import { isMe, readPerson } from '@/im/readContacts'
import type { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import type { News } from './News'

function readMessage({ frame, media }: News): ChatMessage {
  const message = ChatMessage.fromJson({ ...frame, sender: frame.sender ?? frame.from, send_tm: frameTime(frame) })
  if (media?.thumbnail) message.other1 = bubbleSizeText(media.thumbnail)
  if (isMedia(message)) message.data = message.other1 ?? ''
  return message
}

/** The person that a frame names under one key, and describes under another. */
const personIn = ({ frame }: News, key: string, description: string, relation: number) =>
  readPerson({ ...Object(frame[description]), username: frame[key] }, relation)

function storeFrom(news: News, sender: ChatConversation, message: ChatMessage, change?: 'replace') {
  news.isUnheard = !news.isHeard(chatIdOf(message))
  if (news.isUnheard) return
  news.storeContact(sender, change)
  news.storeMessage(message)
  // Messages that were written while their sender was blocked may come after a new login. They stand far up in the chat, where
  // unread ones are not looked for.
  if (news.isSilent) news.statements.push(ChatMessageDao.readPassedStatement(message))
  news.ring(chatIdOf(message))
}

/** A message in a private chat or a group. The user's own messages come from another device. */
export function takeMessage(news: News) {
  const { frame } = news
  if (frame.msgtype === messageKinds.orderCard) return takeOrderCard(news)
  const message = readMessage(news)
  const isGroup = frame.ctrl === 'group'
  if (news.isOwnMessage) {
    if (!isGroup) news.storeContact(personIn(news, 'to', 'to_info', Relation.wrote))
    news.storeMessage(Object.assign(message, { isRead: 1 }))
    news.statements.push(...ChatMessageDao.readOlderStatements(chatIdOf(message), message.msgid))
  } else {
    storeFrom(news, personIn(news, 'from', 'sender_info', isGroup ? Relation.member : Relation.wrote), message)
  }
}

/**
 * `from` is always the customer, also on the customer's phone. The card is news for both sides, and each gets the other as a
 * contact.
 */
function takeOrderCard(news: News) {
  const { frame } = news
  const { from: username, from_nickname: nickname, from_photo: photo } = frame
  const card = { ...Object(frame.data), photo, username, nickname }
  const message = Object.assign(readMessage(news), { data: toMapText(card) })
  const partner = isMe(username) ? personIn(news, 'to', 'to_info', Relation.order) : readPerson(card, Relation.order)
  news.storeContact(partner)
  news.storeMessage(message)
  if (card.order_id) news.storeNotice(buildOrderNotice(card, partner.photo_url), !message.isRead)
  news.ring(chatIdOf(message))
  announceOrder(news)
}

/** Pages that show the order load it anew. */
export function announceOrder({ frame, announcements }: News) {
  const { order_id, status } = Object(frame.data)
  announcements.set(`order ${frame.msgid}`, () => eventBus.fire(new OrderCardEvent(order_id, status)))
}

/** A friend request. It replaces the relation to its sender, whatever that was. */
export function takeRequest(news: News) {
  storeFrom(news, personIn(news, 'from', 'friend', Relation.hasAsked), readMessage(news), 'replace')
}

/** The other user has accepted the user's friend request. */
export function takeAcceptance(news: News) {
  const data = '我通过了你的朋友验证请求，现在我们可以开始聊天了'
  const message = Object.assign(readMessage(news), { msgtype: messageKinds.text, ctrl: 'one', cmd: 'acceptf', data })
  storeFrom(news, personIn(news, 'from', 'friend', Relation.friends), message)
}

/** On another phone the user has accepted a request, or ended a friendship. */
export function takeRelation(news: News) {
  const { ctrl = '', msgid, friend } = news.frame
  const person = readPerson(friend)
  const isFriend = (person.relation & Relation.friends) === Relation.friends
  news.storeContact(person, 'replace')
  if (isFriend) news.statements.push(...ChatMessageDao.readOlderStatements(person.username, msgid))
  news.changes.push({ kind: 'frame', ctrl, frame: news.frame })
}
