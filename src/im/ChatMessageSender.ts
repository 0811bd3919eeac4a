import { type MessageKind, messageKinds } from '@/agreed/messageKinds'
import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { ChatMessage } from '@/models/ChatMessage'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { bubbleSizeText } from './bubbleSize'
import { ChatOutbox, MessageRefusedError, type OutgoingMessage } from './ChatOutbox'
import { type MessageStamp, stampMessage } from './messageId'
import { prepareChatImage } from './prepareChatImage'

/** What a user puts into a chat. The text of a card is its map text. */
export type ChatContent =
  | { msgtype: MessageKind<'text' | 'forwardCard'>; text: string }
  | { msgtype: MessageKind<'picture' | 'sharedPicture'>; picture: Blob | ImageBitmap }
  | { msgtype: MessageKind<'voice'>; recording: Uint8Array; seconds: number }

export const notMember = '你已不在当前聊天成员中!'

async function isClean(text: string) {
  await SensitiveWordFilter.prepare()
  return SensitiveWordFilter.isClean(text)
}

/** Photo pickers also offer photos that are not on the phone, such as those in a cloud. Reading them can fail. */
async function prepare(picture: Blob | ImageBitmap) {
  try {
    return await prepareChatImage(picture)
  } catch (error) {
    AppLogger.error(error, 'ChatMessageSender')
    throw new MessageRefusedError('照片无法读取')
  }
}

type Filling = Pick<ChatMessage, 'data' | 'other1'> & Pick<OutgoingMessage, 'media'>

async function fill(content: ChatContent): Promise<Filling> {
  if ('text' in content) return { data: content.text, other1: '' }
  if ('recording' in content) {
    const seconds = String(Math.ceil(content.seconds)).padStart(2, '0')
    return { data: seconds, other1: seconds, media: { data: content.recording } }
  }
  const media = await prepare(content.picture)
  const size = bubbleSizeText(media.thumbnail)
  return { data: size, other1: size, media }
}

export const ChatMessageSender = {
  /**
   * Makes the message for `ChatOutbox.send`. Fails with a `MessageRefusedError`, whose text is for the user, when it may not be
   * sent. `members` are those of the chat, including the user. Photos that are picked together get their `stamp` (id and time)
   * at once, so that no other message comes between them.
   */
  async build(
    chat: ChatConversation,
    members: readonly ChatConversation[],
    content: ChatContent,
    stamp: MessageStamp = stampMessage(),
  ): Promise<OutgoingMessage> {
    const me = AppGlobals.currentUser?.username
    if (!members.some(({ username }) => username === me)) throw new MessageRefusedError(notMember)
    const message = ChatMessage.of({
      msgtype: content.msgtype,
      ...stamp,
      cmd: chat.isGroup ? 'group' : 'one',
      from: me,
      to: chat.username,
      sender: me,
    })
    if (content.msgtype === messageKinds.text && !(await isClean(content.text))) {
      throw new MessageRefusedError('消息不能包含敏感词组内容')
    }
    const { media, ...values } = await ChatOutbox.begin(() => fill(content))
    return { message: Object.assign(message, values), media }
  },
}
