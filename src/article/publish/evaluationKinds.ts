/*
 * Describes in one table what sets the kinds of texts about an order apart: heading, required
 * parts, address, request and the event that follows. `missingIn` checks a form against the
 * `needs` of its kind, and `request` turns the form and its subject into the fields for `path`.
 * The same data has different names from kind to kind, so a field must be changed in each request
 * that carries it.
 */
import { OrderChangedEvent, OrderPhotosChangedEvent, StoriesChangedEvent, WorksChangedEvent } from '@/core/eventBus'
import type { EvaluationForm } from './EvaluationForm'

/** What an evaluation or a story is about. */
export interface EvaluationSubject {
  orderId?: string
  camerist_id?: string
  /** The series behind the photos. */
  relate_title?: string
  relate_id?: string
}

/**
 * The names must match the keys of `given` in `missingIn`, and each needs an entry in `questions`.
 */
type Needed = 'stars' | 'content' | 'title' | 'photos'

interface EvaluationKind {
  title: string
  /** In the order in which they are asked for. */
  needs: readonly Needed[]
  path: string
  request: (form: EvaluationForm, about: EvaluationSubject) => object
  /** Fired when it was published: lists that show it load anew. */
  event: new () => object
}

/**
 * Place, friends and tags with defaults, for the kinds that send them. A form without extras gives
 * an empty name, "0,0" as the position and empty lists.
 */
const placed = ({ extras }: EvaluationForm) => {
  const { place_name = '', place_lal, at_friend = [], tags = [] } = extras?.request ?? {}
  return { site: place_name, site_lal: place_lal ?? '0,0', at_friend, tags }
}

/** The kinds of texts about an order, with their requests. */
export const evaluationKinds = {
  ofCustomer: {
    title: '晒图评价&记录自己的故事',
    needs: ['content', 'title', 'photos'],
    path: '/comments/consumer_feedback/',
    request(form, { orderId = '', camerist_id = '' }) {
      // The position in the list is the meaning: ['4', '5', '3', '5', '2'] gives 4 overall, 5 for
      // the photographer, 3 for make-up, 5 for retouching and 2 for communication.
      const [global_stars, camerist_stars, dresser_stars, truing_stars, communicate_stars] = form.stars
      // The tags are split off because this request calls them `topic_tags`; the rest of the place
      // is spread in under its own names.
      const { tags, ...place } = placed(form)
      return {
        global_stars,
        order_id: orderId,
        content: form.content,
        title: form.title,
        topic_tags: tags,
        ...place,
        camerist_stars,
        dresser_stars,
        truing_stars,
        communicate_stars,
        allow_camerist_share: form.allow_camerist_share,
        imgs: form.chosen ?? [],
        camerist_id,
      }
    },
    event: OrderChangedEvent,
  },
  ofPhotographer: {
    title: '评价',
    needs: ['content'],
    path: '/comments/camerist_feedback/',
    request: ({ stars, content }, { orderId }) => ({ global_stars: stars[0], order_id: orderId, content }),
    event: OrderPhotosChangedEvent,
  },
  guestPiece: {
    title: '发布云盘',
    needs: ['content', 'title', 'photos'],
    path: '/works/up_guest_works/',
    request(form, { orderId = '', relate_title, relate_id }) {
      // The same values as for a customer's evaluation, but sent as `place_name`, `place_lal` and
      // `tags`, with the content as `text`.
      const { site, site_lal, at_friend, tags } = placed(form)
      return {
        make_tm: '',
        tags,
        order_id: orderId,
        text: form.content,
        title: form.title,
        place_name: site,
        place_lal: site_lal,
        at_friend,
        relate_title,
        relate_id,
        imgs: form.chosen ?? [],
      }
    },
    event: WorksChangedEvent,
  },
  story: {
    title: '分享到霁岚社区',
    needs: ['content', 'title', 'photos'],
    path: '/comments/order_story/',
    // Does not use `placed`: the place is sent empty whatever the extras contain, and tags and
    // friends are left out.
    request: ({ content, title, chosen = [] }, { orderId = '', camerist_id = '' }) => ({
      order_id: orderId,
      content,
      title,
      site: '',
      site_lal: '0,0',
      imgs: chosen,
      camerist_id,
    }),
    event: StoriesChangedEvent,
  },
} satisfies Record<string, EvaluationKind>

/**
 * `satisfies` checks the table but keeps its own keys, so this is the union of exactly these names
 * and grows with the table.
 */
export type EvaluationKindName = keyof typeof evaluationKinds

const questions: Record<Needed, string> = {
  stars: '请选择综合评分',
  content: '请输入文字',
  title: '请输入评价标题',
  photos: '最少选择一张图片',
}

/** Asks for the first part that is missing. Undefined if the form is complete. */
export function missingIn(kind: EvaluationKindName, form: EvaluationForm): string | undefined {
  // Photos of the album and of the phone count alike: one from either source is enough.
  const photos = [...(form.chosen ?? []), ...(form.photos ?? [])]
  const { content, title } = form
  // Text of nothing but spaces becomes empty here and counts as missing.
  const given = { stars: form.stars[0], content: content?.trim(), title: title?.trim(), photos: photos.length > 0 }
  // `find` stops at the first gap in the order of `needs`: a customer's empty form asks for the
  // text, and only then for the title.
  const missing = evaluationKinds[kind].needs.find((need) => !given[need])
  return missing && questions[missing]
}
