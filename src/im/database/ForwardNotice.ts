import { parseMapString } from '@/core/parseMapString'
import { fromKeys, recordOf, text } from '@/models/decodeRecord'

/** Pictures of the service have no complete address. Another one would hear who reads the card, and when. */
const calls = (key: string, value: string) => ['img', 'photo'].includes(key) && /^https?:/i.test(value)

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
  /** Other apps write `null` for what an entry lacks. */
  static fromMapText(mapText: string): ForwardNotice {
    const told = Object.entries(parseMapString(mapText)).filter(
      ([key, value]) => value !== 'null' && !calls(key, value),
    )
    return ForwardNotice.fromJson(Object.fromEntries(told))
  }
}
