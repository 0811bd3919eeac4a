import { ifFitting, mapOf, recordOf, text } from '@/models/decodeRecord'
import { type ImageItem, images } from '@/models/ImageItem'

/**
 * What the feeds mix: works, posts, articles, stories and series. Lists share these records, so a like or a follow is
 * written into them in place.
 */
export class FeedEntry extends recordOf({
  /** Unique among entries of all kinds. Each kind reads it from another key, such as `works_id`. */
  id: text,
  /** One of `entryKinds`. */
  type: text,
  username: text,
  nickname: text,
  photo: text,
  imgs: images,
  /** The users mentioned: user name → nickname. Without any, servers also send a list or a text. */
  at_friend: ifFitting(mapOf(text)),
  liked_cnt: text,
  commented_cnt: text,
  shared_cnt: text,
  collected_cnt: text,
  do_focus: text,
  do_thumb_up: text,
  is_deleted: text,
}) {
  // Most kinds have these under the same names.
  declare title?: string
  declare upload_tm?: string
  declare place_name?: string
  declare tags?: string[]

  /** When it was published. */
  get time(): string | undefined {
    return this.upload_tm
  }

  get place(): string | undefined {
    return this.place_name
  }

  /** The picture on its card. */
  get cover(): ImageItem | undefined {
    return this.imgs?.[0]
  }

  /** The names of the circles to which it belongs. */
  get circles(): readonly string[] {
    return this.tags ?? []
  }

  /** Whether its menu lets the author delete it. */
  get canBeDeleted(): boolean {
    return false
  }

  get mentionIds(): string[] {
    return Object.keys(this.at_friend ?? {})
  }

  get mentionNames(): string[] {
    return Object.values(this.at_friend ?? {})
  }

  /** A reload brings new objects of the same entries. */
  equals(other: unknown): boolean {
    return other instanceof FeedEntry && this.id !== undefined && other.id === this.id
  }
}
