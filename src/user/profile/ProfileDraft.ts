import { recordOf, text } from '@/models/decodeRecord'
import type { UserProfile } from '@/models/UserProfile'
import { draftPhoto } from '@/storage/draftPhotos'

/** What a user is changing about himself. Only what he has touched is set. */
export class ProfileDraft extends recordOf({
  nickname: text,
  /** `1990年05月20日` */
  birth: text,
  gender: text,
  real_name: text,
  /** A province, or a province and a city joined by a comma. */
  address: text,
  email: text,
  /** The new face. */
  photo: draftPhoto,
  /** "1": he has saved it, and the server has yet to take it. */
  isSaved: text,
}) {}

/** The whole form, in the order of the requests: what he has touched, over what the server knows. */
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

/** What he has touched, and not put back as it was. */
export function changesIn({ isSaved, ...draft }: Partial<ProfileDraft>, known: UserProfile): Partial<ProfileDraft> {
  const before: Partial<ProfileDraft> = formOf(known, {})
  const changed = Object.entries(draft).filter(([key, value]) => value !== before[key as keyof ProfileDraft])
  return Object.fromEntries(changed)
}

/** Whether he has touched what only photographers tell. */
export const isOfWork = ({ real_name, address, email }: ProfileDraft) =>
  [real_name, address, email].some((text) => text !== undefined)
