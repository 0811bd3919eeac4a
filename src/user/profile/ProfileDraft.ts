import { recordOf, text } from '@/models/decodeRecord'
import type { UserProfile } from '@/models/UserProfile'
import { draftPhoto } from '@/storage/draftPhotos'

/** The user's changes of the own profile. Only changed fields are set. */
export class ProfileDraft extends recordOf({
  nickname: text,
  /** `1990年05月20日` */
  birth: text,
  gender: text,
  real_name: text,
  /** A province, or a province and a city joined by a comma. */
  address: text,
  email: text,
  /** The new avatar. */
  photo: draftPhoto,
  /** "1": the user has saved the changes, but the server has not accepted them yet. */
  isSaved: text,
}) {}

/** The whole form, in the order of the requests: the server's values, overwritten by the user's changes. */
export function formOf(known: UserProfile, draft: Partial<ProfileDraft>) {
  const {
    nickname = '',
    birth = '',
    gender = '',
    wechat = '',
    real_name = '',
    location = '',
    phone = '',
    email = '',
  } = known
  return { nickname, birth, gender, wechat, real_name, address: location, phone, email, ...draft }
}

/** The changes, without fields that were set back to their old value. */
export function changesIn({ isSaved, ...draft }: Partial<ProfileDraft>, known: UserProfile): Partial<ProfileDraft> {
  const before: Partial<ProfileDraft> = formOf(known, {})
  const changed = Object.entries(draft).filter(([key, value]) => value !== before[key as keyof ProfileDraft])
  return Object.fromEntries(changed)
}

/** Whether there are changes of fields that only photographers have. */
export const isOfWork = ({ real_name, address, email }: ProfileDraft) =>
  [real_name, address, email].some((text) => text !== undefined)
