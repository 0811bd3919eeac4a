import { parseMapString } from '@/core/parseMapString'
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
  static fromMapText(mapText: string): ForwardNotice {
    return ForwardNotice.fromJson(parseMapString(mapText))
  }
}
