import { messageKinds } from '@/agreed/messageKinds'
import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { inTurn } from '@/core/inTurn'
import { type ChatContent, ChatMessageSender } from '@/im/ChatMessageSender'
import { ChatOutbox, MessageRefusedError } from '@/im/ChatOutbox'
import { type MessageStamp, stampMessage } from '@/im/messageId'
import type { ChatConversation } from '@/models/ChatConversation'
import { rememberAccount } from '@/net/rememberAccount'
import { databaseState } from '@/platform/database'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'

/** The partner or the group of a chat, and all its members, including the user. */
export interface ChatMembers {
  chat: ChatConversation
  members: readonly ChatConversation[]
}

/**
 * Sends something to a chat, even if its page is closed meanwhile. Resolves to the message's id once it is stored: `outcomeOf`
 * then tells whether it was delivered. Undefined if it was refused: the user has been told why.
 */
export async function sendToChat(
  { chat, members }: ChatMembers,
  content: ChatContent,
  stamp: MessageStamp = stampMessage(),
): Promise<string | undefined> {
  try {
    await ChatOutbox.send(await ChatMessageSender.build(chat, members, content, stamp))
    return stamp.msgid
  } catch (error) {
    const isRefused = error instanceof MessageRefusedError
    if (!isRefused) AppLogger.error(error, 'sendToChat')
    showToast(isRefused ? error.message : '消息未能发送，请重试')
    return undefined
  }
}

/** A photo that the user has chosen. Its id is drawn at once, so that no other message comes between those chosen together. */
export interface LeavingPhoto {
  msgid: string
  photo: AlbumAsset
}

/** Photos are large: they are prepared one after the other. */
const oneByOne = inTurn(1)

/**
 * Sends photos of the library in their order. What is written meanwhile comes below all of them. `onEnd` is called for each one that is
 * stored as a message, or was refused.
 */
export async function sendPhotosToChat(
  to: ChatMembers,
  photos: readonly LeavingPhoto[],
  onEnd: (photo: LeavingPhoto) => void,
) {
  // Another user may sign in meanwhile, and may be in the same group. Another window sends what this one leaves.
  const isSameAccount = rememberAccount()
  const mayGoOn = () => isSameAccount() && databaseState.value !== 'elsewhere'
  const send = async (leaving: LeavingPhoto) => {
    if (!mayGoOn()) return
    await sendPhoto(to, leaving)
    if (mayGoOn()) onEnd(leaving)
  }
  // `begin` keeps a hidden page connected for a while: users choose photos and put the phone away.
  await ChatOutbox.begin(() => Promise.all(photos.map((leaving) => oneByOne(() => send(leaving)))))
}

async function sendPhoto(to: ChatMembers, { msgid, photo }: LeavingPhoto) {
  const picture = await attempt('sendPhoto', () => photoLibrary.file(photo))
  if (picture) await sendToChat(to, { msgtype: messageKinds.picture, picture }, stampMessage(msgid))
  else showToast('照片无法读取')
}
