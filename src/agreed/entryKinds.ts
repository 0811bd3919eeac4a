/** The kinds of things that users publish, like, comment on and share, by the server's codes. Links have a few more: `linkKinds`. */
export const entryKinds = {
  work: '1',
  post: '2',
  article: '3',
  story: '4',
  series: '5',
  circle: '6',
  comment: '9',
} as const

export type EachEntryKind<Row> = Readonly<Record<keyof typeof entryKinds, Row>>
