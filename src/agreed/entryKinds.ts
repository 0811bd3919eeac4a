/** What people publish, like, comment on and pass on, by the codes that the server knows each kind by. Links have a few more: `linkKinds`. */
export const entryKinds = {
  work: '1',
  post: '2',
  article: '3',
  story: '4',
  series: '5',
  circle: '6',
  comment: '9',
} as const

type EntryKind = keyof typeof entryKinds

/** A row for every kind: a new one does not compile before each of these tables knows it. */
export type EachEntryKind<Row> = Readonly<Record<EntryKind, Row>>

/** The row of a code, as it comes from outside. */
export function rowOfKind<Row>(rows: EachEntryKind<Row>, code: unknown): Row | undefined {
  const kind = (Object.keys(entryKinds) as EntryKind[]).find((name) => entryKinds[name] === code)
  return kind && rows[kind]
}
