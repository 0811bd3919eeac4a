import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'

/** Copies a user's id, by which others can find that user. */
export async function copyUserId(username: string) {
  if (await copyToClipboard(username)) showToast('复制Quovix ID成功')
}
