import { readBubbleSize } from '@/im/bubbleSize'
import type { ChatFrame } from '@/im/ChatFrame'
import type { ChatMedia } from '@/im/database/ChatBlobDao'
import { makeChatThumbnail } from '@/im/prepareChatImage'

/** The bytes that a picture or a recording brings, and the small picture for its bubble. */
export async function readMedia({ msgtype, data, other1 }: ChatFrame): Promise<ChatMedia | undefined> {
  if (!(data instanceof Uint8Array)) return undefined
  if (msgtype === '3') return { data }
  return { data, thumbnail: await makeChatThumbnail(data, readBubbleSize(other1)) }
}
