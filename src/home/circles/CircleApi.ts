import { record } from '@/models/decodeRecord'
import { CircleItem } from '@/models/entries/CircleItem'
import { readFeedEntry } from '@/models/entries/readFeedEntry'
import { PagedApi, shiftedWindow } from '@/net/PagedApi'

/** Circles, and what their members post. */
export class CircleApi extends PagedApi {
  protected readonly lists = {
    /** Joined by the user. */
    '/works/focus_circles/': { read: record(CircleItem), query: () => ({}) },
    '/works/unfocus_circles/': { read: record(CircleItem), query: () => ({}), pageSize: 100 },
    '/works/hot_circles/': { read: record(CircleItem), query: () => ({}), comesWhole: true },
    /** Found by a word. */
    '/works/one_circle_base/': {
      read: record(CircleItem),
      query: (name: unknown) => ({ circle_name: name }),
      mayBeSingle: true,
    },
    /** The entries of one circle, by `tag` and `status`. */
    '/works/circles/': { read: readFeedEntry, window: shiftedWindow },
  }
}
