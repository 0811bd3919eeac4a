/** What all entries have. */
export interface EntryBase {
  /** A letter for the kind and a number, unique over all kinds: an id alone names its entry. */
  id: string
  author: string
  publishedAt: number
  isDeleted: boolean
}
