import { integer, recordOf, text } from '@/models/decodeRecord'
import { images } from '@/models/ImageItem'

/** A circle: everything that carries its name as a tag. */
export class CircleItem extends recordOf({
  circle_id: text,
  circle_name: text,
  /** Its heat. */
  circle_cnt: integer,
  /** Members. */
  num: text,
  /** Entries. */
  count: text,
  desc: text,
  /** "1" when the signed-in user is a member. */
  in_circles: text,
  imgs: images,
}) {
  /** The words with which a member brings others in. */
  get invitation() {
    return `我在「${this.circle_name ?? ''}」星球，邀您加入!`
  }
}
