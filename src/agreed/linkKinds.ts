import { entryKinds } from './entryKinds.ts'

const { article, story, series, circle } = entryKinds

/** What a shared link leads to, as its `t` says: `shareContent` writes it, `DeepLinkHandler` reads it back. */
export const linkKinds = {
  work: '10',
  guestPiece: '11',
  /** By a friend, for whoever wants to book the same. */
  recommendedWork: '90',
  recommendedGuestPiece: '91',
  article,
  story,
  series,
  /** Of one series, or of all that a photographer offers. */
  directSale: '51',
  circle,
  person: '7',
  invitation: '8',
} as const
