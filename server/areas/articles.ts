/*
 * Publishes articles, posts and works. Each handler reads and checks its request, gathers the
 * pictures that the entry may show, and hands the result to `publishEntry`. Just before that, it
 * passes a key made from the draft or the order to `server.lateRequests.refuse`; posts and
 * articles that name no draft skip this. Articles alone also charge a daily allowance, in the
 * callback given to `publishEntry`.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { isLonger } from '../../src/agreed/characters.ts'
import { articleTooLong, longest, most } from '../../src/agreed/limits.ts'
import { received } from '../../src/agreed/OrderStatus.ts'
import { longBody, readJson } from '../bodies.ts'
import { type Call, Refusal } from '../call.ts'
import { day, timeOf } from '../clock.ts'
import { findPictures, keepPictures } from '../entries/findPictures.ts'
import { publishEntry } from '../entries/publishEntry.ts'
import { readMentions, readPlace, readTags } from '../entries/publishing.ts'
import type { LocalServer } from '../LocalServer.ts'
import { findOwnOrder } from '../orders/orderParties.ts'
import { picturesOfOrder } from '../orders/orderPhotos.ts'
import { Allowance } from '../store/Allowance.ts'

/**
 * `readBlocks` sets exactly one of these fields per block, and later code relies on that to tell
 * the kinds apart.
 */
type Block = { subtitle?: string; content?: string; imgs?: string[] }

/** Blocks of other kinds are dropped. Undefined when the text is no list. */
function readBlocks(body: string): Block[] | undefined {
  const blocks = readJson(body)
  if (!Array.isArray(blocks)) return undefined
  // An entry that is null or has no known field yields an empty list and so vanishes. The first
  // match wins: `{ subtitle: 'a', content: 'b' }` becomes `{ subtitle: 'a' }`.
  return blocks.flatMap((block): Block[] => {
    const { subtitle, content, imgs } = (block ?? {}) as Record<string, unknown>
    if (typeof subtitle === 'string') return [{ subtitle }]
    if (typeof content === 'string') return [{ content }]
    return Array.isArray(imgs) ? [{ imgs: imgs.filter((address) => typeof address === 'string') }] : []
  })
}

/** Older apps do not name the draft that they publish. */
function draftOf(call: Call) {
  // Without a draft the result is an empty object, so spreading it adds no `draftId` key to the
  // entry.
  const draftId = call.optionalText('draft_id')
  return draftId ? { draftId } : {}
}

/** Articles, posts, and works that a photographer makes from the photos that a customer has accepted. */
export function articlesArea(server: LocalServer) {
  const { relations, clock } = server
  /** Characters in a day: lists hold whole articles, so long ones make them slow for everybody. */
  const allowance = new Allowance({ account: 300e3, address: 400e3, basic: 20e3 }, day)

  const publishArticle = (call: Call) => {
    // The body is JSON with addresses in it, so no limit applies to its raw text. The words alone
    // are measured below.
    const blocks = readBlocks(call.text('body', Number.POSITIVE_INFINITY))
    const title = call.text('title', longest.articleTitle).trim()
    if (!blocks) throw new Refusal(Answer.unfit, 'body 无效')
    // Picture blocks count as nothing: a subtitle 'A', a picture block and a content 'bc' give
    // 'Abc', three characters.
    const words = blocks.map(({ subtitle, content }) => subtitle ?? content ?? '').join('')
    if (isLonger(words, longest.article)) throw new Refusal(Answer.unfit, articleTooLong)
    const pictures = findPictures(
      server,
      call.me,
      blocks.flatMap(({ imgs = [] }) => imgs),
    )
    // Addresses that `findPictures` did not return are cut from the body, so the stored text names
    // no picture missing from `pictures`. A picture block may end up with an empty list.
    const known = new Set(pictures.map(({ url }) => url))
    const body = JSON.stringify(
      blocks.map((block) => (block.imgs ? { imgs: block.imgs.filter((address) => known.has(address)) } : block)),
    )
    const author = call.me.username
    const common = { tags: readTags(call), mentions: readMentions(server, call), ...readPlace(call), ...draftOf(call) }
    if (common.draftId) server.lateRequests.refuse(call, `text ${common.draftId}`)
    // The allowance counts the whole JSON text, addresses included, unlike the limit on words
    // above.
    publishEntry<'article'>(server, { kind: 'article', author, title, body, pictures, ...common }, () => {
      allowance.take(body.length)
      keepPictures(server, pictures)
    })
  }
  server.on('POST', '/works/up_article/', 'user', publishArticle, longBody)

  const publishPost = (call: Call) => {
    const text = call.typedText('text', longest.text)
    const common = { tags: readTags(call), mentions: readMentions(server, call), ...readPlace(call), ...draftOf(call) }
    // A missing `make_tm`, or one that `timeOf` cannot turn into a time, dates the post now.
    const madeAt = timeOf(call.optionalText('make_tm') ?? '') ?? clock.now()
    if (common.draftId) server.lateRequests.refuse(call, `text ${common.draftId}`)
    publishEntry<'post'>(server, { kind: 'post', author: call.me.username, text, madeAt, pictures: [], ...common })
  }
  server.on('POST', '/works/up_saysome/', 'user', publishPost)
  // Despite its name, this request publishes a post, too: the app has it as `publishTalk` in `src/orders/OrderApi.ts`.
  server.on('POST', '/works/get_article/', 'user', publishPost)

  server.on('POST', '/works/up_guest_works/', 'user', (call) => {
    const order = findOwnOrder(server, call, 'photographer')
    if (!received.includes(order.status)) throw new Refusal(Answer.notAllowed, '客户尚未确认收片')
    if (relations.isAlbumClosed(order.id)) throw new Refusal(Answer.notAllowed, '客户不允许分享该影集')
    // The filter runs over the order's own refined photos. Foreign addresses drop out, repeats
    // collapse, and the order's sequence stays: from a, b, c, a request for c, x, a gives a, c.
    const wanted = new Set(call.list('imgs', most.pictures, 200))
    const pictures = picturesOfOrder(server, order, 'refined').filter(({ url }) => wanted.has(url))
    if (pictures.length === 0) throw new Refusal(Answer.unfitPicture, '缺少图片')
    // The key is the order here, since a work has no draft.
    server.lateRequests.refuse(call, `work ${order.id}`)
    publishEntry<'work'>(server, {
      ...{ kind: 'work', author: order.photographer, orderId: order.id, seriesId: order.seriesId },
      ...{
        title: call.optionalText('title', longest.title) ?? '',
        text: call.optionalText('text', longest.text) ?? '',
      },
      ...{ tags: readTags(call), mentions: readMentions(server, call), ...readPlace(call) },
      pictures,
      madeAt: order.beginsAt,
    })
  })
}
