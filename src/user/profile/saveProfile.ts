import { applyUserSession } from '@/auth/userSession'
import { LoadEvent } from '@/core/bloc/events'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { isPhotographer, type ProfileDraft, profileDraft } from './ProfileDraft'
import { profileRefreshBloc } from './ProfileRefreshBloc'

const path = '/usr/identify/'

/** Sends each part in turn, and stops at the first that was refused. Gives the address of the new face. */
async function send(form: ProfileDraft): Promise<{ refusal?: ApiResponse; photo_url?: string }> {
  const { nickname = '', birth = '', gender = '', real_name = '', address = '', email = '', photo } = form
  const basic = await ApiClient.post(path, { status: '0', nickname, birth, gender, wechat: '' })
  if (!basic.ok) return { refusal: basic }
  if (isPhotographer()) {
    const more = await ApiClient.post(path, { status: '1', birth, real_name, address, phone: '', email })
    if (!more.ok) return { refusal: more }
  }
  if (!photo) return {}
  const [sent] = await ImageFormUploader.uploadAll([photo], '/usr/up_photo/', 'images')
  return sent?.ok ? { photo_url: String(sent.data) } : { refusal: sent }
}

/** Goes on when the editor has closed. What could not be saved is there again when it opens the next time. */
export async function saveProfile(form: ProfileDraft) {
  const account = AppGlobals.currentUser?.username
  const { refusal, photo_url } = await send(form)
  // His draft has gone with him, and whoever is here now has a profile of his own.
  const user = AppGlobals.currentUser
  if (!user || user.username !== account) return
  if (refusal) {
    showToast(refusal.reason || '个人资料提交失败,请重试')
    return
  }
  DraftStore.write(profileDraft, undefined)
  user.nickname = form.nickname
  if (form.address) user.location = form.address
  if (photo_url) user.photo_url = photo_url
  await applyUserSession(user)
  profileRefreshBloc.add(new LoadEvent())
}
