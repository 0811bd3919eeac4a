import { copyToClipboard } from '@/platform/copyToClipboard'
import { showToast } from '@/platform/showToast'

/** Others find a user by it. */
export async function copyUserId(username: string) {
  if (await copyToClipboard(username)) showToast('复制Quovix ID成功')
}
