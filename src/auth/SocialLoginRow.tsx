import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { oneAtATime } from '@/core/oneAtATime'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { useSubject } from '@/core/useSubject'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { isWechatInstalled, wechatSdk } from '@/platform/wechatSdk'
import { AppImages } from '@/ui/AppImages'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { finishLogin } from './finishLogin'
import { LoginAgreementLine } from './LoginAgreementLine'
import styles from './SocialLoginRow.module.css'
import { WechatOAuthClient } from './WechatOAuthClient'

/** Ignores further taps: on a slow network WeChat's consent page takes a while to open, and the button can still be tapped. */
const run = oneAtATime()

/** At the foot of the login pages: login with WeChat, where the phone has it, and the agreements. */
export function SocialLoginRow() {
  const hasWechat = useSubject(wechatSdk.installed, isWechatInstalled)
  return (
    <>
      {hasWechat && (
        <>
          <p className={styles.caption}>社交账号登录</p>
          <DebouncedTapArea
            data-small
            className={styles.wechat}
            aria-label="微信登录"
            onTap={() => run(logInWithWechat)}
          >
            <img src={AppImages.loginWechat} alt="" />
          </DebouncedTapArea>
        </>
      )}
      <LoginAgreementLine />
    </>
  )
}

async function logInWithWechat() {
  const isHere = rememberPlace()
  const user = await WechatOAuthClient.authorise(() => LoadingDialog.show())
  if (user === 'replaced') return
  if (user === 'failed') {
    LoadingDialog.hide()
    if (isHere()) showToast('获取微信权限失败,请重试')
    return
  }
  const response = await ApiClient.post('/usr/wechat_login/', { openid: user.openid }, { toast: true })
  if (response.data !== Answer.unknownMobile) {
    // The session of an account without a mobile number would end at once.
    if (!response.ok || Object(response.data).mobile) return void (await finishLogin(response))
    LoadingDialog.hide()
    return showToast('登录失败，请重试')
  }
  // No account is bound to this WeChat yet: ask for a mobile number.
  LoadingDialog.hide()
  const { nickname = '', headimgurl = '', openid = '' } = user
  navigator.push(RouteTable.bindingMobilePage, { nickname, photo: headimgurl, openid })
}
