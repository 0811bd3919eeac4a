/*
 * Turns the written talks into moments that send each line through the chat as a frame from its
 * speaker's account. A line becomes text, a picture, a passed-on work or a voice message,
 * depending on its first sign. Groups are created by moments of their own, so their ids are looked
 * up when a line is sent, not when the list is built.
 */
import { messageKinds } from '../../src/agreed/messageKinds.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { forwardCard, pictureMessage } from '../chat/cards.ts'
import { helpDesk } from '../chat/ties.ts'
import { day, hour, midnightBefore, minute } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { orderId } from '../orders/newOrder.ts'
import type { Work } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'
import type { Picture } from '../tables/pictures.ts'
import { earlierTalk, latestTalk, photographers } from './photographersTalk.ts'
import type { Moment, OrderPlan } from './playOrders.ts'
import { customerQuestions, groupTalk, type Line, photographerQuestions, privateTalk } from './talks.ts'
import { readVoice } from './voiceFile.ts'

const fish = '100000301'
const deer = '100000201'
const dew = '100000209'

/** The chats of the demo accounts: in private, with the official account, in the group of an order and among colleagues. */
export function playTalks(server: LocalServer, orders: readonly OrderPlan[], now: number): Moment[] {
  const { store, relations, chat, groups } = server
  const works = relations.entriesOf(deer).filter((entry): entry is Work => entry.kind === 'work')
  const pictures = works.flatMap((work) => work.pictures)

  const act = (from: string, frame: { cmd: string; [key: string]: unknown }, media?: string) =>
    chat.act(store.tables.accounts.get(from) as Account, frame, media)

  const contentOf = (what: string, picture?: Picture): [content: object, media?: string] => {
    // Without a picture or a work to send, the sign itself goes out as text.
    if (what === '▣' && picture) return pictureMessage(picture)
    if (what === '▤' && works[0]) return [forwardCard(store, works[0])]
    if (!what.startsWith('♪')) return [{ msgtype: messageKinds.text, data: what }]
    // What follows the note sign is the name of the voice file.
    const { seconds, bytes } = readVoice(what.slice(1))
    return [{ msgtype: messageKinds.voice, other1: seconds }, chat.media.keep(bytes)]
  }

  const say = (cmd: string, from: string, to: string, what: string, place: number) => {
    // The place of the line in its talk picks the picture, so the two picture lines of
    // privateTalk, at 11 and 21, show different ones.
    const [content, media] = contentOf(what, pictures[place])
    act(from, { cmd, to, ...content }, media)
  }

  const play = (lines: Line[], cmd: string, receiver: (from: string) => string | undefined): Moment[] => {
    // Carries the time from line to line. After a line with a time, those at index 1, 2 and 3
    // follow by 2, 3 and 1 minutes. The first line of a talk needs a time of its own, or it would
    // land after now.
    let at = now
    return lines.map(([from, what, daysAgo], index) => {
      at = daysAgo === undefined ? at + (1 + (index % 3)) * minute : now - daysAgo * day
      // The receiver is asked for when the line is sent, because a group has no id before its addg
      // moment has run.
      return { at, happen: () => say(cmd, from, receiver(from) ?? '', what, index) }
    })
  }

  // Whoever is not the first of the two writes to the first.
  const between = (one: string, other: string) => (from: string) => (from === one ? other : one)

  const ofOrder = (): Moment[] => {
    const order = orders.find(({ customer, status }) => customer === fish && status === OrderStatus.toShoot)
    if (!order) return []
    // Built from the same number and time as the plan's order, so that the group is tied to that
    // order.
    const order_id = orderId(order.number, order.createdAt)
    const group = { cmd: 'addg', gname: '小鱼 双人半日', order_id, members: [dew], roles: { role: deer, role3: dew } }
    return [
      { at: now - 0.89 * day, happen: () => act(deer, group) },
      ...play(groupTalk, 'group', () => groups.ofOrder(order_id)?.id),
    ]
  }

  const amongColleagues = (): Moment[] => {
    const [owner = ''] = photographers
    const group = { cmd: 'addg', gname: '摄影师互助群', members: photographers, roles: { role: owner } }
    // Found by the group's name among those of its owner, so the name has to be the one used in
    // addg.
    const id = () => groups.of(owner).find(({ name }) => name === group.gname)?.id
    // All of these are of today, whatever the hour of the first start.
    const begin = Math.max(midnightBefore(now), now - hour)
    // One pause more than there are lines keeps the last line before now. Five lines within an
    // hour would come 10 minutes apart.
    const pause = (now - begin) / (latestTalk.length + 1)
    return [
      { at: now - 9.3 * day, happen: () => act(owner, group) },
      ...play(earlierTalk, 'group', id),
      ...latestTalk.map(([from, what], index) => ({
        at: begin + pause * (index + 1),
        happen: () => say('group', from, id() ?? '', what, index),
      })),
    ]
  }

  return [
    ...play(privateTalk, 'one', between(fish, deer)),
    ...play(customerQuestions, 'one', between(fish, helpDesk)),
    ...play(photographerQuestions, 'one', between(deer, helpDesk)),
    ...ofOrder(),
    ...amongColleagues(),
  ]
}
