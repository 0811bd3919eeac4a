import { traitsOf } from '@/agreed/messageKinds'
import { readBubbleSize } from '@/im/bubbleSize'
import type { ChatFrame } from '@/im/ChatFrame'
import type { ChatMedia } from '@/im/database/ChatBlobDao'
import { makeChatThumbnail } from '@/im/prepareChatImage'

/** The bytes that a picture or a recording brings, and the small picture for its bubble. */
export async function readMedia(frame: ChatFrame): Promise<ChatMedia | undefined> {
  const { data, other1 } = frame
  if (!(data instanceof Uint8Array)) return undefined
  if (traitsOf(frame).content !== 'picture') return { data }
  return { data, thumbnail: await makeChatThumbnail(data, readBubbleSize(other1)) }
}
