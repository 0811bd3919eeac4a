import { nameOf } from './codes.ts'

/**
 * What a message is, by the code that travels as `msgtype`. A new kind does not compile before all know it that have to: its
 * traits below, its bubble, and what a user hands over to send one.
 */
export const messageKinds = {
  text: '1',
  picture: '2',
  voice: '3',
  /** Tells where an order stands. The server alone sends it. */
  orderCard: '9',
  /** An entry that is passed on. */
  forwardCard: '10',
  /** A poster, or a picture from elsewhere in the app. */
  sharedPicture: '12',
} as const

export type KindName = keyof typeof messageKinds

/** The codes of the kinds that are named. */
export type MessageKind<Name extends KindName> = (typeof messageKinds)[Name]

interface KindTraits {
  /** Stands for it in the list of chats, and in notifications. Empty: its own words do. */
  preview: string
  content: 'words' | 'picture' | 'recording'
}

const kindTraits: Readonly<Record<KindName, KindTraits>> = {
  text: { preview: '', content: 'words' },
  picture: { preview: '[图片]', content: 'picture' },
  voice: { preview: '[语音]', content: 'recording' },
  orderCard: { preview: '[订单]', content: 'words' },
  forwardCard: { preview: '[图文]', content: 'words' },
  sharedPicture: { preview: '[图片]', content: 'picture' },
}

interface OfSomeKind {
  msgtype?: unknown
}

/** Codes of other versions may come, too: they read as texts. */
export const kindOf = ({ msgtype }: OfSomeKind): KindName => nameOf(messageKinds, msgtype) ?? 'text'

export const traitsOf = (message: OfSomeKind) => kindTraits[kindOf(message)]

/** Whether it consists of bytes: they travel in its frame, and are kept apart from its row. */
export const isMedia = (message: OfSomeKind) => traitsOf(message).content !== 'words'
