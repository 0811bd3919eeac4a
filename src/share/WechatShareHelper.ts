/*
 * Sends links and images to WeChat through one common function, and saves posters to the gallery.
 * Both report their failures to the user themselves, so callers need no error handling of their
 * own.
 */
import { AppLogger } from '@/core/AppLogger'
import { saveBytesToGallery } from '@/platform/media/gallery'
import { showToast } from '@/platform/showToast'
import { type QVSharePlatform, type WechatShareMessage, type WechatShareOutcome, wechatSdk } from '@/platform/wechatSdk'
import { LoadState, StatusDialog } from '@/ui/dialogs/StatusDialog'
import type { ShareContent } from './shareContent'

/** Shares to WeChat, and shows a message if that fails, but none if the user cancels. */
export const WechatShareHelper = {
  shareWebPage: (content: ShareContent, platform: QVSharePlatform) => send({ scene: platform, ...content }),
  shareImage: (image: File, platform: QVSharePlatform) => send({ scene: platform, image }),
}

async function send(message: WechatShareMessage): Promise<WechatShareOutcome> {
  // A rejection becomes the outcome 'failed', so callers only have to compare outcomes.
  const outcome = await wechatSdk.share(message).catch((error): WechatShareOutcome => {
    AppLogger.error(error, 'WechatShareHelper')
    return 'failed'
  })
  // 'tooLate' passes without a message: the caller can answer it with a new chance to tap.
  if (outcome === 'failed') showToast('分享失败')
  return outcome
}

/** Puts a poster into the phone's gallery. */
export async function savePoster(poster: File) {
  StatusDialog.show({ text: '保存中...', state: LoadState.loading })
  try {
    const outcome = await saveBytesToGallery(poster)
    // An outcome other than 'saved' closes the dialog without a final message.
    StatusDialog.close(outcome === 'saved' ? { text: '保存成功', state: LoadState.completed } : undefined)
  } catch (error) {
    AppLogger.error(error, 'savePoster')
    StatusDialog.close({ text: '保存失败', state: LoadState.failed })
  }
}
