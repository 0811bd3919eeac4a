/*
 * Logs in by SMS code, or lets the visitor look around without an account. Whether the guest mark
 * is set on opening decides how the page can be left: back to the page below, or into the app as a
 * guest. The login itself goes through `logIn` to `finishLogin`, with the number and code from the
 * fields and the invitation in the same request.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { guestMark } from '@/storage/guestMark'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { AuthPage } from './AuthPage'
import { CodeField } from './CodeField'
import { enterAsGuest } from './enterAsGuest'
import { finishLogin } from './finishLogin'
import { InvitationField } from './InvitationField'
import { invitationInUse } from './invitationInUse'
import { MobileField } from './MobileField'
import styles from './SmsLoginPage.module.css'
import { SocialLoginRow } from './SocialLoginRow'
import { SubmitButton } from './SubmitButton'
import { useMobile } from './useMobile'

interface LoginArguments {
  /** Called after the login: reopens the page that a guest has left to log in. */
  comeBack?: () => unknown
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/loginMobilePage': LoginArguments
  }
}

/** Login by SMS code. The app starts here if no user is signed in. */
export function SmsLoginPage() {
  const { mobile, setMobile, keepMobile } = useMobile(RouteTable.loginMobilePage)
  const [code, setCode] = useState('')
  const [invitation, setInvitation] = useState(invitationInUse.get)
  // Read once, on the first render, so the way out stays the same while the page is open, even if
  // the mark changes.
  const [wasOpenedFromInside] = useState(guestMark.isSet)

  const logIn = () => {
    // An empty invitation stays an empty string, and spreading that adds no property. The text
    // 'AB12' adds `invite_code: 'AB12'`.
    const invite = invitation && { invite_code: invitation }
    // Status '1' marks a login by `check_code`; the password pages send '0' to the same endpoint.
    const request = { username: mobile, status: '1', check_code: code, ...invite }
    return finishLogin(ApiClient.post('/usr/login/', request, { toast: true }), mobile)
  }

  // `pop` needs a page below this one. When the login page is the start, there is none, and
  // `enterAsGuest` takes over.
  const lookAround = (
    <DebouncedTapArea
      data-small
      className={styles.guest}
      onTap={() => (wasOpenedFromInside ? navigator.pop() : enterAsGuest())}
    >
      随便逛逛
    </DebouncedTapArea>
  )
  // `leading` is null when the page was not opened from inside, as there is nothing to go back to.
  return (
    <AuthPage
      branded
      title="快捷登录"
      leading={wasOpenedFromInside ? undefined : null}
      actions={lookAround}
      foot={<SocialLoginRow />}
    >
      <div className={styles.note}>
        未注册过的手机号将自动创建账号
        <DebouncedTapArea data-small onTap={() => navigator.push(RouteTable.loginPassWordPage)}>
          账号密码登录
        </DebouncedTapArea>
      </div>
      <MobileField value={mobile} onChange={setMobile} />
      <CodeField
        value={code}
        onChange={setCode}
        mobile={mobile}
        onSent={keepMobile}
        request={() => ApiClient.post('/usr/send_sms/', { mobile }, { toast: true })}
      />
      <InvitationField value={invitation} onChange={setInvitation} />
      <SubmitButton needs={[mobile, code]} onTap={logIn}>
        确认登录
      </SubmitButton>
    </AuthPage>
  )
}
