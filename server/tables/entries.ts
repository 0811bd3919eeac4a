import type { EntryBase } from './entryBase.ts'
import type { Picture } from './pictures.ts'
import type { Series } from './series.ts'

interface Told extends EntryBase {
  tags: string[]
  /** User names. */
  mentions: string[]
  placeName: string
  /** `120.148732,30.242489`: longitude first; `0,0` without a place. */
  placeAt: string
  pictures: Picture[]
  /** Id of the draft on the author's phone. Only entries that a phone may send twice have one. */
  draftId?: string
}

export interface Work extends Told {
  kind: 'work'
  title: string
  text: string
  /** When the pictures were taken. */
  madeAt: number
  seriesId?: string
  /** Set for a guest piece: pictures of this order. */
  orderId?: string
}

export interface Post extends Told {
  kind: 'post'
  text: string
  madeAt: number
}

export interface Article extends Told {
  kind: 'article'
  title: string
  /** JSON text with a list of blocks, kept as it was published. */
  body: string
}

export interface Stars {
  overall: number
  photographer: number
  dresser: number
  retouching: number
}

/** What a customer tells about an order. */
export interface Story extends Told {
  kind: 'story'
  title: string
  text: string
  orderId: string
  seriesId: string
  /** Missing in a story told without an evaluation. */
  stars?: Stars
}

/** Everything that can be liked, commented, shared and shown in a feed. */
export type Entry = Work | Post | Article | Story | Series

export const entryTables = {
  entries: (entry: Entry) => entry.id,
}
