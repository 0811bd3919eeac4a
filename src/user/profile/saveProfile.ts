import { learnProfile } from '@/auth/userSession'
import { inTurn } from '@/core/inTurn'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { AppGlobals } from '@/models/AppGlobals'
import type { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { showToast } from '@/platform/showToast'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import type { ProfileDraft } from './ProfileDraft'

const path = '/usr/identify/'
const failure = '个人资料提交失败,请重试'

interface Part {
  send: () => Promise<ApiResponse | undefined>
  /** What the phone knows from then on. */
  learn: (data: unknown) => Partial<UserProfile>
}

type Told = Exclude<keyof ProfileDraft, 'photo' | 'isSaved' | 'read' | 'toJson'>

/** Which request takes each field: "0" what everybody tells, "1" what photographers tell. */
const takenBy: Record<Told, string> = {
  nickname: '0',
  birth: '01',
  gender: '0',
  real_name: '1',
  address: '1',
  email: '1',
}
const told = Object.keys(takenBy) as Told[]

/** The server takes a profile in parts, and changes what they name: the rest may be newer than what the editor has read. */
function partsOf(draft: ProfileDraft, isPhotographer: boolean) {
  const { nickname, address, photo } = draft
  const parts: Part[] = []
  const add = (status: string, learned: Partial<UserProfile>) => {
    const touched = told.filter((key) => takenBy[key].includes(status) && draft[key] !== undefined)
    if (touched.length === 0) return
    const fields = Object.fromEntries(touched.map((key) => [key, draft[key]]))
    parts.push({ send: () => ApiClient.post(path, { status, ...fields }), learn: () => learned })
  }
  add('0', nickname ? { nickname } : {})
  if (isPhotographer) add('1', address ? { location: address } : {})
  if (photo) {
    parts.push({
      send: async () => (await ImageFormUploader.uploadAll([photo], '/usr/up_photo/', 'images'))[0],
      learn: (data) => ({ photo_url: String(data) }),
    })
  }
  return parts
}

/** Side by side, an older name could arrive last. */
const run = inTurn(1)

/**
 * Sends what the user has touched, and goes on when the editor has closed. It is there again when that opens the next time, unless
 * all of it was taken. `isPhotographer`: the editor has asked him for what photographers tell.
 */
export function saveProfile(draft: ProfileDraft, isPhotographer: boolean): Promise<void> {
  const isHis = rememberAccount(() => AppGlobals.currentUser?.username)
  const parts = partsOf(draft, isPhotographer)
  return run(async () => {
    const learned: Partial<UserProfile> = {}
    let refusal: ApiResponse | undefined
    for (const { send, learn } of parts) {
      // Whoever has come after him has a profile of his own.
      if (!isHis()) return
      const response = (await send()) ?? ApiResponse.unanswered()
      if (!response.ok) {
        refusal = response
        break
      }
      Object.assign(learned, learn(response.data))
    }
    if (!isHis()) return
    if (refusal) showToast(refusal.reasonOr(failure))
    else {
      showToast('个人资料提交成功')
      // The editor may be open again, with other changes.
      const isSent = JSON.stringify(DraftStore.read(profileDraft)) === JSON.stringify(draft)
      if (isSent) DraftStore.write(profileDraft, undefined)
    }
    await learnProfile({ username: AppGlobals.currentUser?.username, ...learned })
  })
}
