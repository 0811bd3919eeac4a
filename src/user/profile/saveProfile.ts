import { learnProfile } from '@/auth/userSession'
import { inTurn } from '@/core/inTurn'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { AppGlobals } from '@/models/AppGlobals'
import type { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { showToast } from '@/platform/showToast'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import { formOf, type ProfileDraft } from './ProfileDraft'

const path = '/usr/identify/'
const failure = '个人资料提交失败,请重试'
/** In milliseconds. */
const successDelay = 1000

interface Part {
  send: () => Promise<ApiResponse | undefined>
  /** The new values for the signed-in user on this phone. */
  learn: (data: unknown) => Partial<UserProfile>
}

type SentField = Exclude<keyof ReturnType<typeof formOf>, 'photo' | 'isSaved' | 'read' | 'toJson'>

/** The requests that send each field, by their `status`: "0" is for all users, "1" for photographers. In the order of the form. */
const takenBy: Record<SentField, string> = {
  nickname: '0',
  birth: '01',
  gender: '0',
  wechat: '0',
  real_name: '1',
  address: '1',
  phone: '1',
  email: '1',
}
const sentFields = Object.keys(takenBy) as SentField[]

/**
 * The requests that save a profile. They send whole forms, because a server may replace the stored ones. `changed` names the fields that
 * the user has changed: the others may be newer on the server than in the editor.
 */
function partsOf(draft: ProfileDraft, known: UserProfile, isPhotographer: boolean) {
  const { nickname, address, photo } = draft
  const form = formOf(known, draft)
  const post = (status: string) => {
    const keys = sentFields.filter((key) => takenBy[key].includes(status))
    const changed = keys.filter((key) => key in draft && draft[key as keyof ProfileDraft] !== undefined)
    return ApiClient.post(path, { status, ...Object.fromEntries(keys.map((key) => [key, form[key]])), changed })
  }
  const parts: Part[] = [{ send: () => post('0'), learn: () => (nickname ? { nickname } : {}) }]
  if (isPhotographer) parts.push({ send: () => post('1'), learn: () => (address ? { location: address } : {}) })
  if (photo) {
    parts.push({
      send: async () => (await ImageFormUploader.uploadAll([photo], '/usr/up_photo/', 'images'))[0],
      learn: (data) => ({ photo_url: String(data) }),
    })
  }
  return parts
}

/** One save after the other: in parallel, an older name could arrive last. */
const run = inTurn(1)

/** Call it before the profile is loaded to be edited: what is being saved could else be neither seen nor discarded. */
export const savesEnded = () => run(async () => {})

/**
 * Sends the user's changes, also after the editor has closed. If the server does not accept all of them, the editor shows them again when
 * it opens the next time. `known`: the profile that the editor has loaded. `isPhotographer`: it has shown the fields of photographers.
 */
export function saveProfile(draft: ProfileDraft, known: UserProfile, isPhotographer: boolean): Promise<void> {
  const isSameAccount = rememberAccount(() => AppGlobals.currentUser?.username)
  const parts = partsOf(draft, known, isPhotographer)
  return run(async () => {
    const learned: Partial<UserProfile> = {}
    let refusal: ApiResponse | undefined
    for (const { send, learn } of parts) {
      // Another user has signed in meanwhile.
      if (!isSameAccount()) return
      const response = (await send()) ?? ApiResponse.unanswered()
      if (!response.ok) {
        refusal = response
        break
      }
      Object.assign(learned, learn(response.data))
    }
    if (!isSameAccount()) return
    const learnAll = () => learnProfile({ username: AppGlobals.currentUser?.username, ...learned })
    if (refusal) {
      showToast(refusal.reasonOr(failure))
      return learnAll()
    }
    // Keep the draft if the editor is open again, with other changes.
    const isSent = JSON.stringify(DraftStore.read(profileDraft)) === JSON.stringify(draft)
    if (isSent) DraftStore.write(profileDraft, undefined)
    // Leave the user time to read the message that the profile is being sent.
    setTimeout(async () => {
      if (!isSameAccount()) return
      await learnAll()
      showToast('个人资料提交成功')
    }, successDelay)
  })
}
