import { type MessageKind, messageKinds } from '../../src/agreed/messageKinds.ts'

export { messageKinds }

interface KindTraits {
  /** Stands for it in a notification. Empty: its own words do. */
  preview: string
  /** What phones send with one: words, or bytes whose `other1` has this form. Nothing: it comes from here alone. */
  content?: 'words' | RegExp
}

/** As it is shown on the screen. */
const size = /^\d+(\.\d+)?#,@\d+(\.\d+)?$/
const seconds = /^\d{2,}$/

const kindTraits: Record<MessageKind, KindTraits> = {
  [messageKinds.text]: { preview: '', content: 'words' },
  [messageKinds.picture]: { preview: '[图片]', content: size },
  [messageKinds.voice]: { preview: '[语音]', content: seconds },
  [messageKinds.orderCard]: { preview: '' },
  [messageKinds.forwardCard]: { preview: '[图文]', content: 'words' },
  [messageKinds.sharedPicture]: { preview: '[图片]', content: size },
}

/** Nothing for a code that is none. */
export const traitsOf = (msgtype: unknown): KindTraits | undefined =>
  Object.hasOwn(kindTraits, String(msgtype)) ? kindTraits[msgtype as MessageKind] : undefined
