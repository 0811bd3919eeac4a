import { entryKinds } from './entryKinds.ts'

const { article, story, series, circle } = entryKinds

/** What a shared link opens, by its parameter `t`. `shareContent` writes it, and `DeepLinkHandler` reads it. */
export const linkKinds = {
  work: '10',
  guestPiece: '11',
  /** A friend recommends to book the same. */
  recommendedWork: '90',
  recommendedGuestPiece: '91',
  article,
  story,
  series,
  /** For one series, or for all series of a photographer. */
  directSale: '51',
  circle,
  person: '7',
  invitation: '8',
} as const
