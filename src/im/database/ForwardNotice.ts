import { parseMapString } from '@/core/parseMapString'
import { fromKeys, recordOf, text } from '@/models/decodeRecord'
import { isFilePath } from '@/net/ServerConfig'

/**
 * Privacy and CSRF: a card may only show files of our server. Any other address would learn who reads the card and when, or
 * make the reader's phone send a request with its cookies.
 */
const isNoPicture = (key: string, value: string) => ['img', 'photo'].includes(key) && !isFilePath(value)

/** An entry that was forwarded to a chat, as its card shows it. */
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
      ([key, value]) => value !== 'null' && !isNoPicture(key, value),
    )
    return ForwardNotice.fromJson(Object.fromEntries(told))
  }
}
