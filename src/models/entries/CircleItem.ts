import { integer, listOf, record, recordOf, text, unlessEmpty } from '@/models/decodeRecord'
import { ImageItem } from '@/models/ImageItem'

/** A circle: everything that carries its name as a tag. */
export class CircleItem extends recordOf({
  circle_id: text,
  circle_name: text,
  /** How popular it is. */
  circle_cnt: integer,
  /** Members. */
  num: text,
  /** Entries. */
  count: text,
  desc: text,
  /** "1" when the signed-in user is a member. */
  in_circles: text,
  imgs: unlessEmpty(listOf(record(ImageItem))),
}) {
  /** The text by which a member invites others. */
  get invitation() {
    return `我在「${this.circle_name ?? ''}」星球，邀您加入!`
  }
}
