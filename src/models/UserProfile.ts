import { decimal, fromKeys, orText, recordOf, text } from './decodeRecord'

/**
 * An account: the signed-in one, and every user that is shown. Replies about others leave out what is private.
 * The stored form depends on the order of the fields.
 */
export class UserProfile extends recordOf({
  nickname: text,
  username: text,
  photo_url: fromKeys(text, 'photo_url', 'photo'),
  focus_cnt: text,
  fans_cnt: text,
  liked_cnt: text,
  location: fromKeys(text, 'location', 'address'),
  /** "1" when the signed-in user follows this one. */
  do_focus: text,
  score: orText(decimal),
  /** "1" for a certified photographer. */
  is_show_camerist: text,
  /** How the account is used now: "0" as a customer, "1" as a photographer. Never sent by the server. */
  localType: text,
  /** "0" when the account has no password yet. */
  hpd: text,
  allow_fans_comment_me: text,
  allow_my_focus_at_me: text,
  dont_recommend_to_addr_book: text,
  real_name: text,
  phone: text,
  email: text,
  birth: text,
  gender: text,
  wechat: text,
}) {
  /** Set to share the photographer's direct-sale link, by which bookings are free of commission. */
  shareKind?: 'directSale'

  /** The account as the device keeps it: map text with every key but `wechat`, an unset value as the word null. */
  toStoredBytes(): Uint8Array {
    const values = this.toJson()
    const entries = storedKeys().map((key) => `${key}: ${values[key]}`)
    return new TextEncoder().encode(`{${entries.join(', ')}}`)
  }

  /**
   * A nickname may hold ", " and ": ", and even look like the next key. So the known keys are searched in their order, from
   * the end: what people choose freely stands first.
   */
  static fromStoredBytes(bytes: Uint8Array): UserProfile {
    const values: Record<string, string> = {}
    let rest = `, ${new TextDecoder().decode(bytes).slice(1, -1)}`
    for (const key of storedKeys().reverse()) {
      const mark = `, ${key}: `
      const start = rest.lastIndexOf(mark)
      if (start < 0) continue
      const value = rest.slice(start + mark.length)
      if (value !== 'null') values[key] = value
      rest = rest.slice(0, start)
    }
    return UserProfile.fromJson(values)
  }
}

const storedKeys = () => Object.keys(UserProfile.fields).filter((key) => key !== 'wechat')
