/** What all entries have. */
export interface EntryBase {
  /** A letter for the kind, and a number. Unique among entries of all kinds, so the id alone is enough to find the entry. */
  id: string
  author: string
  publishedAt: number
  isDeleted: boolean
}
