import type { ChatFrame } from '@/im/ChatFrame'
import type { ChatMedia } from '@/im/database/ChatBlobDao'
import { makeChatThumbnail } from '@/im/prepareChatImage'

/** `168#,@126`: the size of a picture on the screen of its sender. */
function sizeIn(text: unknown) {
  const [width = 0, height = 0] = String(text).split('#,@').map(Number)
  return width > 0 && height > 0 ? { width: Math.floor(width), height: Math.floor(height) } : undefined
}

/** The bytes that a picture or a recording brings, and the small picture for its bubble. */
export async function readMedia({ msgtype, data, other1 }: ChatFrame): Promise<ChatMedia | undefined> {
  if (!(data instanceof Uint8Array)) return undefined
  if (msgtype === '3') return { data }
  return { data, thumbnail: await makeChatThumbnail(data, sizeIn(other1)) }
}
