/*
 * Lets the two sides of an order rate each other, lets the customer tell further stories of the
 * shoot, and reads the result back. The customer's evaluation is published as a story entry with
 * stars, while the photographer's is a row of its own, keyed by the order. Both routes first look
 * for an earlier evaluation, then ask a status map for the next status, and store and move the
 * order together. What a reader gets to see is decided by `evaluationsFor` from the side the
 * reader is on.
 */
import { isDeepStrictEqual } from 'node:util'
import { Answer } from '../../src/agreed/answers.ts'
import { longest, most } from '../../src/agreed/limits.ts'
import { OrderStatus, received } from '../../src/agreed/OrderStatus.ts'
import { type Call, Refusal } from '../call.ts'
import { timeText } from '../clock.ts'
import { findPictures, keepPictures, takeLoosePicture } from '../entries/findPictures.ts'
import { publishEntry } from '../entries/publishEntry.ts'
import { readMentions, readPlace, readTags } from '../entries/publishing.ts'
import type { LocalServer } from '../LocalServer.ts'
import { evaluationsFor } from '../orders/evaluationsFor.ts'
import { moveOrder } from '../orders/orderMoves.ts'
import { findOrder, findOwnOrder, hasMovedOn } from '../orders/orderParties.ts'
import { imageRecord } from '../records/imageRecord.ts'
import { newAlbumRules, type Order } from '../tables/orders.ts'

const { toRate, ratedByCustomer, ratedByPhotographer, ratedByBoth } = OrderStatus
/** Statuses in which a side may rate an order, and the status that follows. */
const afterCustomer: { [from in OrderStatus]?: OrderStatus } = {
  [toRate]: ratedByCustomer,
  [ratedByPhotographer]: ratedByBoth,
}
/**
 * Mirrors the map above, so either side may go first and both paths end in `ratedByBoth`. A status
 * without an entry yields `undefined`, which the routes turn into a refusal. For example,
 * `ratedByPhotographer` is missing here, so the photographer cannot move the order twice.
 */
const afterPhotographer: typeof afterCustomer = {
  [toRate]: ratedByPhotographer,
  [ratedByCustomer]: ratedByBoth,
}

/** What customer and photographer say about each other, and the story of a shoot. */
export function evaluationsArea(server: LocalServer) {
  const { store, relations, clock } = server
  const { accounts, albumRules, cameristEvaluations } = store.tables

  server.on('POST', '/comments/story_img/', 'user', (call) => takeLoosePicture(server, call))

  // Reads what evaluation and story have in common and stores nothing. The author is taken from
  // the order, so callers must first make sure that the caller is its customer.
  const readStory = (call: Call, order: Order) => {
    // Trimmed before anything is compared or stored, so a repeat that differs only in outer blanks
    // still counts as the same text.
    const text = call.text('content', longest.text).trim()
    const title = call.optionalText('title', longest.title)?.trim() ?? ''
    const pictures = findPictures(server, call.me, call.list('imgs', most.pictures, 200), order.id)
    return {
      ...({ kind: 'story', author: order.customer, orderId: order.id, seriesId: order.seriesId } as const),
      ...{ title, text, pictures, ...readPlace(call, { name: 'site', at: 'site_lal' }) },
      mentions: readMentions(server, call),
    }
  }

  const stars = (call: Call, key: string) => {
    const given = Number(call.text(key, 1))
    // Written as a negated range so that text which is no number is refused too: NaN fails both
    // comparisons, whereas `given < 1 || given > 5` would let it pass. The limit of one character
    // leaves no room for '4.5'.
    if (!(given >= 1 && given <= 5)) throw new Refusal(Answer.unfit, `${key} 无效`)
    return given
  }

  server.on('POST', '/comments/consumer_feedback/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'customer')
    const story = {
      ...readStory(call, order),
      tags: readTags(call, 'topic_tags'),
      stars: {
        overall: stars(call, 'global_stars'),
        photographer: stars(call, 'camerist_stars'),
        dresser: stars(call, 'dresser_stars'),
        retouching: stars(call, 'truing_stars'),
      },
    }
    // This must come before the status check. The first evaluation has already moved the order on,
    // so a retry would otherwise be told that the order is past rating, although its evaluation
    // was stored.
    const written = relations.evaluationOf(order.id)
    if (written) {
      // The phone's upload queue retries after a lost answer, however late.
      const isSame = written.text === story.text && written.title === story.title
      // The stars are an object, so they are compared by value. Pictures, tags and place play no
      // part: if text, title and stars match, the request ends as a success and the stored
      // evaluation stays as it is.
      if (isSame && isDeepStrictEqual(written.stars, story.stars)) return
      throw new Refusal(Answer.notAllowed, '您已评价过该订单')
    }
    const next = afterCustomer[order.status]
    if (!next) throw hasMovedOn(order, '评价')
    if (story.pictures.length === 0) throw new Refusal(Answer.unfitPicture, '缺少图片')
    // Despite the field's name, '1' means that the photographer may not share. A missing field
    // forbids nothing.
    const isForbidden = call.optionalText('allow_camerist_share') === '1'
    publishEntry<'story'>(server, story, () => {
      const rules = albumRules.get(order.id) ?? newAlbumRules(order.id)
      // The form starts with "allowed", which must not undo an earlier prohibition.
      albumRules.put({ ...rules, noCameristShare: rules.noCameristShare || isForbidden })
      keepPictures(server, story.pictures)
      // `next` was worked out from the status before publishing, for example `ratedByBoth` if the
      // photographer had rated first.
      moveOrder(server, order.id, next, 'customer')
    })
  })

  server.on('POST', '/comments/camerist_feedback/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'photographer')
    const evaluation = {
      orderId: order.id,
      stars: stars(call, 'global_stars'),
      text: call.text('content', longest.text).trim(),
    }
    const written = cameristEvaluations.get(order.id)
    if (written) {
      if (written.text === evaluation.text && written.stars === evaluation.stars) return
      throw new Refusal(Answer.notAllowed, '您已评价过该订单')
    }
    const next = afterPhotographer[order.status]
    if (!next) throw hasMovedOn(order, '评价')
    // Row and status belong together. If the row were stored without the move, a retry would find
    // it and return early, and the order would never reach its next status.
    store.inOneGo(() => {
      cameristEvaluations.put({ ...evaluation, at: clock.now() })
      moveOrder(server, order.id, next, 'photographer')
      // Now that both have rated, others see the customer's evaluation.
      const story = order.status === OrderStatus.ratedByCustomer ? relations.evaluationOf(order.id) : undefined
      // `order` was read before the move, so its status still tells whether the customer had rated
      // first. If not, there is no evaluation to announce yet. One that is gone by now is not
      // announced either.
      if (story && !relations.isGone(story)) server.notices.published(story)
    })
  })

  server.on('POST', '/comments/order_story/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'customer')
    // A story leaves the status alone, so it may come before or after the evaluation, as long as
    // the status is one of `received`. Unlike an evaluation, it may also come without pictures.
    if (!received.includes(order.status)) throw hasMovedOn(order, '发布')
    server.lateRequests.refuse(call, `story ${order.id}`)
    const story = { ...readStory(call, order), tags: readTags(call, 'topic_tags') }
    publishEntry<'story'>(server, story, () => keepPictures(server, story.pictures))
  })

  server.on('GET', '/comments/order_comment/', 'user', (call) => {
    const { order, party } = findOrder(server, call)
    const { story, evaluation } = evaluationsFor(server, order, party)
    const common = (username: string, at: number, stars: number, content: string) => ({
      photo: accounts.get(username)?.photo ?? '',
      nickname: accounts.get(username)?.nickname ?? '',
      create_datetime: timeText(at),
      consumer_id: order.customer,
      global_stars: String(stars),
      order_id: order.id,
      content,
    })
    // Both a missing rating and 0 become an empty text, and 5 becomes '5'. The overall stars do
    // not pass through here, so a story without stars shows '0' there.
    const given = (count: number | undefined) => (count ? String(count) : '')
    // The two parts are hidden differently: `story_info` is always present, if need be as an empty
    // object, while `camerist_evaluation_info` is left out altogether.
    return {
      story_info: story
        ? {
            ...common(order.customer, story.publishedAt, story.stars?.overall ?? 0, story.text),
            title: story.title,
            topic_tags: story.tags,
            site: story.placeName,
            at_users: story.mentions.flatMap((username) => accounts.get(username)?.nickname ?? []),
            camerist_stars: given(story.stars?.photographer),
            dresser_stars: given(story.stars?.dresser),
            truing_stars: given(story.stars?.retouching),
            imgs: story.pictures.map(imageRecord),
          }
        : {},
      ...(evaluation && {
        camerist_evaluation_info: {
          ...common(order.photographer, evaluation.at, evaluation.stars, evaluation.text),
          ...{ title: '', topic_tags: [], site: '', at_users: [] },
          ...{ camerist_stars: '', dresser_stars: '', truing_stars: '', imgs: [] },
        },
      }),
    }
  })
}
