/*
 * Feeds raw JSON to the record classes and checks the three possible outcomes: a value is read, a
 * field stays unset, or the record fails. Each row runs the whole route: `fromJson` makes the
 * instance, `decodeRecord` walks its field table, and the readers convert a value, return
 * undefined or throw `DecodeError`. The last tests cover the way back through `toJson`, and lists,
 * where an error costs one entry instead of the whole result.
 */
import { describe, expect, it } from 'vitest'
import { decodeList, hasImages } from './decodeRecord'
import { ArticleItem } from './entries/ArticleItem'
import { CameristSummary } from './entries/CameristSummary'
import { CircleItem } from './entries/CircleItem'
import { CommentItem } from './entries/CommentItem'
import { readFeedEntry } from './entries/readFeedEntry'
import { StoryItem } from './entries/StoryItem'
import { WorksItem } from './entries/WorksItem'
import { ImageItem } from './ImageItem'
import { OrderDetail } from './OrderDetail'
import { SeriesCard } from './series/SeriesCard'
import { SeriesSummary } from './series/SeriesSummary'
import { UserProfile } from './UserProfile'

interface RecordType {
  fromJson(json: unknown): object
}

/**
 * The sizes are texts here, but `ImageItem` holds numbers, hence the expected `width: 100` below.
 */
const picture = { img_url: 'a.jpg', width: '100', height: '200' }

describe('a record', () => {
  // Rows for `WorksItem` carry `tags: []` because that key is required. `toMatchObject` ignores
  // fields that a row doesn't name but compares the length of lists, so the first row also proves
  // that 5 and the picture without a size were dropped. In the `CommentItem` row the outer
  // `floor_id` 7 replaces the 9 of the nested reply.
  it.each<[RecordType, object, object]>([
    [WorksItem, { tags: [], imgs: [5, picture, { img_url: 'b' }] }, { imgs: [{ width: 100 }] }],
    [WorksItem, { tags: [], at_friend: { u1: 'A' } }, { mentionIds: ['u1'], mentionNames: ['A'] }],
    [WorksItem, { tags: [], at_friend: { u1: 'A', u2: 5 } }, { mentionIds: ['u1'] }],
    ...['', [], {}].map((none): [RecordType, object, object] => [
      WorksItem,
      { tags: [], works_id: 'w1', at_friend: none, imgs: none },
      { id: 'w1', mentionIds: [], type: '1' },
    ]),
    ...['', {}].map((none): [RecordType, object, object] => [
      OrderDetail,
      { order_id: '1', imgs: none, refine_imgs: none },
      { order_id: '1', imgs: [], refine_imgs: [] },
    ]),
    [UserProfile, { photo: 'a.jpg', address: '上海市' }, { photo_url: 'a.jpg', location: '上海市' }],
    [UserProfile, { score: 5 }, { score: 5 }],
    [UserProfile, { score: '4.5' }, { score: 4.5 }],
    [StoryItem, { thumb_up_cnt: '5', liked_cnt: '7' }, { liked_cnt: '5' }],
    [CommentItem, { sub_cnt: '3' }, { sub_cnt: 3, like_cnt: 0 }],
    [CommentItem, { floor_id: 7, sub_floor: [{ floor_id: 9 }] }, { sub_floor: [{ floor_id: 7 }] }],
    [SeriesSummary, { monthly: '12.6', rank_num: 3 }, { monthly: '13', rank_num: '3' }],
    [CameristSummary, { hot_cnt: '123456', address: '浙江省,杭州市' }, { hot_cnt: '12.346万', address: '浙江杭州' }],
    [CameristSummary, { hot_cnt: '9999' }, { hot_cnt: '9999' }],
    [ArticleItem, { body: '[{"imgs":["a"]},{"content":"hello"}]' }, { summary: 'hello', cover: { img_url: 'a' } }],
    [ArticleItem, { body: '[{"imgs":["b"]}]', imgs: ['a', { ...picture, img_url: 'b' }] }, { cover: { width: 100 } }],
    [ArticleItem, { body: '[]', imgs: ['a'] }, { cover: { img_url: 'a' } }],
  ])('%o reads %j', (Type, json, expected) => {
    expect(Type.fromJson(json)).toMatchObject(expected)
  })

  it.each<[RecordType, object, string]>([
    [WorksItem, { tags: [], title: null }, 'title'],
    [WorksItem, { tags: [] }, 'imgs'],
    [ImageItem, { width: 'abc', height: 100 }, 'width'],
    [ArticleItem, { title: 'T', body: '[{' }, 'body'],
    // The settings with the names of the categories are not loaded.
    [SeriesSummary, { monthly: '1', category: '1001' }, 'category'],
  ])('%o leaves unset of %j: %s', (Type, json, field) => {
    // `decodeRecord` assigns nothing for null or when a reader returns undefined, so the key
    // itself must be absent.
    expect(Type.fromJson(json)).not.toHaveProperty(field)
  })

  it.each<[RecordType, unknown, string]>([
    [WorksItem, { tags: [], title: 5 }, 'WorksItem.title: text expected, number found'],
    [WorksItem, { title: 'T' }, 'WorksItem.tags: missing'],
    [WorksItem, [], 'WorksItem: object expected, list found'],
    [CommentItem, { floor_id: '7' }, 'CommentItem.floor_id: whole number expected, string found'],
    [CommentItem, { sub_floor: '' }, 'CommentItem.sub_floor: list expected, string found'],
    [CircleItem, { imgs: 'a.jpg' }, 'CircleItem.imgs: list expected, string found'],
    [CommentItem, { sub_cnt: 'abc' }, 'CommentItem.sub_cnt: whole number expected, string found'],
    [UserProfile, { score: 'abc' }, 'UserProfile.score: number expected, string found'],
    [SeriesCard, { my_wish_message: { sku_id: 1 } }, 'SeriesCard.my_wish_message: ScheduleSlot.sku_id: text expected'],
  ])('%o cannot be read from %j', (Type, json, message) => {
    // A string given to `toThrow` need only be part of the message, so the last row can stop
    // before "number found". Nested records each put their class and field in front, which makes
    // the message a path to the bad value.
    expect(() => Type.fromJson(json)).toThrow(message)
  })

  it('writes its fields under the keys that the server uses', () => {
    const reply = {
      works_id: 'w1',
      tags: ['日系'],
      at_friend: { u1: 'A' },
      imgs: [{ ...picture, width: 100, height: 200 }],
    }
    // `id` must return as `works_id`, the first of its keys. Unset fields come out as null, so
    // only the keys of the reply are compared. The sizes in `reply` are numbers because the
    // original texts are not restored.
    expect(WorksItem.fromJson(reply).toJson()).toMatchObject(reply)
  })
})

it('drops from a list what cannot be read, and goes on', () => {
  const work = { type: '1', works_id: 'w1', tags: [], imgs: [picture] }
  const series = { type: '5', spu_id: 's1' }
  // The first three entries each fail for another reason: a text for `tags`, null instead of an
  // object, and a type that gives no entry. The two readable ones must remain in their order.
  const entries = decodeList([{ ...work, tags: 'x' }, null, { type: '8' }, work, series], readFeedEntry)
  expect(entries.map((entry) => [entry.id, hasImages(entry)])).toEqual([
    ['w1', true],
    ['s1', false],
  ])
})
