/*
 * Resets a forgotten password in two pages. `ForgotPasswordPage` requests an SMS code, trades
 * number and code for a token, and hands both number and token to `ResetPasswordPage` as route
 * arguments. That page sends the token with the new password, then replaces the whole page stack
 * by the login page. Both handlers note the current place before their request, because the user
 * may have moved on by the time the answer arrives.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'
import { showToast } from '@/platform/showToast'
import { guestMark } from '@/storage/guestMark'
import { PasswordField } from './AuthFormField'
import { AuthPage } from './AuthPage'
import { CodeField } from './CodeField'
import { loginArguments } from './finishLogin'
import { MobileField } from './MobileField'
import { isPasswordAccepted, PasswordNote } from './newPassword'
import { SocialLoginRow } from './SocialLoginRow'
import { SubmitButton } from './SubmitButton'
import { useMobile } from './useMobile'

interface ResetArguments {
  mobile: string
  /** The token by which the server allows a new password. */
  code: string
}

/**
 * Merges this route into the navigator's argument types, so a push without number and token
 * doesn't compile.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/resetPwdPage': ResetArguments
  }
}

/** The first step of a password reset: an SMS code proves that the number is the user's own. */
export function ForgotPasswordPage() {
  // `keepMobile` runs as `CodeField`'s `onSent`, so only after the server has accepted the request
  // for a code.
  const { mobile, setMobile, keepMobile } = useMobile(RouteTable.forgetPwdPage)
  const [code, setCode] = useState('')

  const confirm = async () => {
    const isHere = rememberPlace()
    const response = await ApiClient.post('/usr/forget_pwd_2/', { mobile, check_code: code }, { toast: true })
    tellRefusal(response)
    // A late success must not push the reset page over another page that the user has opened
    // meanwhile.
    if (!response.ok || !isHere()) return
    const { code: permit } = response.body
    // The body is checked at run time: without a string token the second step could not be
    // authorised, so the user stays here and gets a toast.
    if (typeof permit === 'string') navigator.push(RouteTable.resetPwdPage, { mobile, code: permit })
    else showToast('请求失败')
  }

  return (
    <AuthPage title="忘记密码" foot={<SocialLoginRow />}>
      <MobileField value={mobile} onChange={setMobile} />
      <CodeField
        value={code}
        onChange={setCode}
        mobile={mobile}
        onSent={keepMobile}
        request={() => ApiClient.post('/usr/forget_pwd_1/', { mobile }, { toast: true })}
      />
      <SubmitButton needs={[mobile, code]} onTap={confirm}>
        确认
      </SubmitButton>
    </AuthPage>
  )
}

export function ResetPasswordPage({ mobile, code }: ResetArguments) {
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')

  const reset = async () => {
    if (!isPasswordAccepted(password, repeated)) return
    const isHere = rememberPlace()
    // `forget` carries the token from the first step, not the code from the SMS.
    const request = { mobile, forget: code, new_pwd_1: password, new_pwd_2: repeated }
    const response = await ApiClient.post('/usr/forget_pwd_3/', request, { toast: true })
    tellRefusal(response)
    if (!response.ok) return
    // The toast comes before the check of the place: the password has changed even if the user has
    // left, while the navigation below is only for those still here.
    showToast('密码重置成功,请重新登录')
    if (!isHere()) return
    // Without the guest mark, the login page has no way back: it becomes the only page.
    guestMark.remove()
    // The mark has to be gone before this push, because `SmsLoginPage` reads it once, on its first
    // render.
    navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false, loginArguments())
  }

  return (
    <AuthPage title="密码重置" foot={<SocialLoginRow />}>
      <PasswordField hint="输入密码" value={password} onChange={setPassword} autoComplete="new-password" />
      <PasswordField hint="再次输入密码" value={repeated} onChange={setRepeated} autoComplete="new-password" />
      <PasswordNote />
      <SubmitButton needs={[password, repeated]} onTap={reset}>
        密码重置
      </SubmitButton>
    </AuthPage>
  )
}
