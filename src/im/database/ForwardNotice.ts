import { parseMapString } from '@/core/parseMapString'
import type { ChatMessage } from '@/models/ChatMessage'
import { fromKeys, recordOf, text } from '@/models/decodeRecord'

/** An entry that was passed on in a chat, as its card shows it. */
export class ForwardNotice extends recordOf({
  username: text,
  nid: text,
  nid_type: text,
  title: text,
  photo: text,
  nickname: text,
  from_address: fromKeys(text, 'place_name'),
  forward_type: text,
  img: text,
}) {
  /** The chat message that brought the card. */
  msgid?: string
  isRead?: number

  static fromMapText(mapText: string): ForwardNotice {
    return ForwardNotice.fromJson(parseMapString(mapText))
  }

  /** Also for a picture, which is passed on without a card. */
  static fromMessage({ msgtype, data, msgid, isRead }: ChatMessage): ForwardNotice {
    const notice = msgtype === '10' ? ForwardNotice.fromMapText(data) : ForwardNotice.of({ title: data })
    return Object.assign(notice, { msgid, isRead })
  }
}
