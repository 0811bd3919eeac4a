/*
 * Reads comments, whose replies are records of the same class.
 */
import { type FieldReader, integer, listOf, orText, record, recordOf, text } from '@/models/decodeRecord'

/**
 * The class is named inside a function because it doesn't exist yet when this constant is set,
 * only when a reply is read.
 */
const replies: FieldReader<CommentItem[]> = (value) => listOf(record(CommentItem))(value)

/** A top-level comment (floor) with its replies, or one of these replies. */
export class CommentItem extends recordOf({
  floor_id: integer,
  sub_floor_id: integer,
  from_user: text,
  nickname: text,
  photo: text,
  to_user: text,
  to_user_nickname: text,
  comment: text,
  tm: text,
  like_cnt: orText(integer),
  do_thumb_up: text,
  sub_cnt: orText(integer),
  sub_floor: replies,
}) {
  override like_cnt = 0
  override sub_cnt = 0

  override read(json: unknown): this {
    super.read(json)
    // Runs after `super.read`, which fills both `sub_floor` and `floor_id`.
    for (const reply of this.sub_floor ?? []) reply.floor_id = this.floor_id
    return this
  }
}
