/*
 * Shows a settings row that tells whether a WeChat is bound and, if not, binds one on tap. A tap
 * asks WeChat for authorisation, then sends the resulting openid to the server; the row changes
 * only when the server accepts it.
 */
import { useState } from 'react'
import { WechatOAuthClient } from '@/auth/WechatOAuthClient'
import { useSubject } from '@/core/useSubject'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { isWechatInstalled, wechatSdk } from '@/platform/wechatSdk'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { ChoiceRow } from './ProfileRows'

/** Binds a WeChat to the account, if it has none yet. Hidden if WeChat is not installed. */
export function WechatRow({ isBound: wasBound }: { isBound: boolean }) {
  const hasWechat = useSubject(wechatSdk.installed, isWechatInstalled)
  // The prop only sets the first value. After a successful bind this state is ahead of it.
  const [isBound, setBound] = useState(wasBound)
  const bind = async () => {
    const user = await WechatOAuthClient.authorise(() => LoadingDialog.show())
    // A replaced attempt ends here, with no message and no change to the dialog.
    if (user === 'replaced') return
    const response = user === 'failed' ? undefined : await ApiClient.post('/usr/wechat_bind/', { openid: user.openid })
    LoadingDialog.hide()
    // The response is missing only if the authorisation failed. A refusal by the server has its
    // own reason or the fallback text.
    if (response?.ok) setBound(true)
    else if (!response) showToast('获取微信权限失败,请重试')
    else showToast(response.reasonOr('该微信已被绑定'))
  }
  if (!hasWechat) return null
  return (
    <ChoiceRow label="微信" hint="请绑定微信号" value={isBound ? '已绑定' : ''} onTap={isBound ? undefined : bind} />
  )
}
