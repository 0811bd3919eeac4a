/*
 * Reads a story and fits it to what lists expect of a feed entry. The server's names for a story
 * differ from those of other kinds, so some keys are mapped while reading and some getters are
 * overridden to look at the story's own fields.
 */
import { entryKinds } from '@/agreed/entryKinds'
import { AreaInfo } from '@/models/AreaInfo'
import { fromKeys, listOf, printed, record, recordOf, text } from '@/models/decodeRecord'
import { FeedEntry } from './FeedEntry'

/** A customer's story: the evaluation of an order, with pictures. */
export class StoryItem extends recordOf(
  {
    id: fromKeys(text, 'story_id'),
    username: fromKeys(text, 'username', 'consumer_id'),
    liked_cnt: fromKeys(text, 'thumb_up_cnt', 'liked_cnt'),
    order_id: text,
    title: text,
    content: text,
    topic_tags: listOf(text),
    evaluate_tags: listOf(text),
    site: text,
    site_lal: text,
    create_datetime: text,
    global_stars: text,
    camerist_stars: text,
    dresser_stars: text,
    truing_stars: text,
    // The photographer.
    camerist_id: text,
    camerist_nickname: text,
    camerist_photo: text,
    score: text,
    fans_cnt: text,
    rank_num: printed,
    // The series that was booked.
    spu_id: text,
    spu_monthly: text,
    spu_rate: text,
    spu_grade: text,
    spu_style: text,
    spu_category: text,
    spu_limit: record(AreaInfo),
    min_price: text,
    max_price: text,
  },
  FeedEntry,
) {
  /**
   * Set here so that a story made without a `type` still counts as one.
   */
  override type?: string = entryKinds.story

  override get time() {
    return this.create_datetime
  }

  override get place() {
    return this.site
  }

  /**
   * A story's circles come from `topic_tags`; `evaluate_tags` don't count. Without topics the list
   * is empty, not undefined.
   */
  override get circles(): readonly string[] {
    return this.topic_tags ?? []
  }

  override get canBeDeleted() {
    return true
  }
}
