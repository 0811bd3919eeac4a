/*
 * Completes a WeChat login for which the server knows no mobile number yet. The identity arrives
 * as route arguments from `SocialLoginRow`; the user adds a number and its SMS code, and `submit`
 * sends it all in one request. `finishLogin` turns the answer into a session, after which an
 * invitation code is sent separately.
 */
import { useState } from 'react'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { AuthPage } from './AuthPage'
import { CodeField } from './CodeField'
import { finishLogin } from './finishLogin'
import { InvitationField } from './InvitationField'
import { invitationInUse } from './invitationInUse'
import { LoginAgreementLine } from './LoginAgreementLine'
import { MobileField } from './MobileField'
import { SubmitButton } from './SubmitButton'
import { sendInvitation } from './sendInvitation'
import { useMobile } from './useMobile'
import styles from './WechatBindMobilePage.module.css'

/**
 * `SocialLoginRow` fills in an empty string for whatever WeChat left out, so each field is present
 * but may be empty.
 */
interface WechatIdentity {
  nickname: string
  photo: string
  openid: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/bindingMobilePage': WechatIdentity
  }
}

/**
 * Serves two steps by method: GET with the number asks for the SMS code, POST binds the identity.
 */
const path = '/usr/wechat_register/'

/** Binds a new WeChat identity to the account of a mobile number. */
export function WechatBindMobilePage({ nickname, photo, openid }: WechatIdentity) {
  const { mobile, setMobile, keepMobile } = useMobile(RouteTable.bindingMobilePage)
  const [code, setCode] = useState('')
  // Passed as a function, so it supplies the starting text once and doesn't overwrite what the
  // user types.
  const [invitation, setInvitation] = useState(invitationInUse.get)

  const submit = async () => {
    // The button is used without `needs`, so empty fields have to be caught here, before a request
    // goes out.
    if (!mobile || !code) {
      showToast('您输入的信息有误,请重新输入')
      return
    }
    const request = { mobile, check_code: code, openid, nickname, photo }
    const isIn = await finishLogin(ApiClient.post(path, request, { toast: true }))
    // Waits for the login to succeed; after a failed one the code stays in the field for the next
    // try.
    if (isIn && invitation) sendInvitation(invitation)
  }

  return (
    <AuthPage title="绑定手机号" foot={<LoginAgreementLine />}>
      <div className={styles.user}>
        <NetworkImageView address={photo} imageType={QVImageType.head_rectangle} width={74} />
        <Text size={16} color={colors.faint}>
          {nickname}
        </Text>
      </div>
      <MobileField value={mobile} onChange={setMobile} />
      <CodeField
        value={code}
        onChange={setCode}
        mobile={mobile}
        onSent={keepMobile}
        request={() => ApiClient.get(path, { mobile }, { toast: true })}
      />
      <InvitationField value={invitation} onChange={setInvitation} />
      <SubmitButton onTap={submit}>提交</SubmitButton>
    </AuthPage>
  )
}
