import { nameOf } from './codes.ts'

/**
 * The kinds of chat messages, by their code in `msgtype`. docs/building.md tells how to add one.
 */
export const messageKinds = {
  text: '1',
  picture: '2',
  voice: '3',
  /** Tells the status of an order. Only the server sends it. */
  orderCard: '9',
  /** An entry that a user shares. */
  forwardCard: '10',
  /** A poster, or a picture from elsewhere in the app. */
  sharedPicture: '12',
} as const

export type KindName = keyof typeof messageKinds

/** The codes of these kinds. */
export type MessageKind<Name extends KindName> = (typeof messageKinds)[Name]

interface KindTraits {
  /** Shown for it in the list of chats and in notifications. Empty: its own text is shown. */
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

/** Unknown codes, which other versions may send, count as texts. */
export const kindOf = ({ msgtype }: OfSomeKind): KindName => nameOf(messageKinds, msgtype) ?? 'text'

export const traitsOf = (message: OfSomeKind) => kindTraits[kindOf(message)]

/** Whether its content is binary: sent in the message's frame, but stored apart from its row. */
export const isMedia = (message: OfSomeKind) => traitsOf(message).content !== 'words'
