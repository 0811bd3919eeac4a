import { useState } from 'react'
import { Answer } from '@/agreed/answers'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { sendStep } from '@/ui/dialogs/sendStep'
import { PasswordField } from './AuthFormField'
import { AuthPage } from './AuthPage'
import { CodeField } from './CodeField'
import { loginArguments } from './finishLogin'
import { MobileField } from './MobileField'
import { isPasswordAccepted, PasswordNote } from './newPassword'
import { numberInUse } from './numberInUse'
import { SocialLoginRow } from './SocialLoginRow'
import { SubmitButton } from './SubmitButton'

interface ResetArguments {
  mobile: string
  /** The server's permit to choose a new password. */
  code: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/resetPwdPage': ResetArguments
  }
}

/** Finds out that the number is the user's own; then he may choose a new password. */
export function ForgotPasswordPage() {
  const [mobile, setMobile] = useState(numberInUse.get)
  const [code, setCode] = useState('')
  /** A code counts once: who comes back here goes on with what it brought, until he asks for another. */
  const [confirmed, setConfirmed] = useState<ResetArguments>()

  const goOn = async (permit: ResetArguments) => {
    setConfirmed(permit)
    if ((await navigator.push(RouteTable.resetPwdPage, permit)) === 'expired') setConfirmed(undefined)
  }
  const confirm = async () => {
    if (confirmed?.mobile === mobile) return goOn(confirmed)
    const { ok, body } = await sendStep({
      send: () => ApiClient.post('/usr/forget_pwd_2/', { mobile, check_code: code }),
    })
    if (ok) goOn({ mobile, code: String(body.code) })
  }

  const requestCode = () => {
    setConfirmed(undefined)
    return ApiClient.post('/usr/forget_pwd_1/', { mobile }, { toast: true })
  }

  return (
    <AuthPage title="忘记密码" foot={<SocialLoginRow />}>
      <MobileField value={mobile} onChange={setMobile} />
      <CodeField value={code} onChange={setCode} mobile={mobile} request={requestCode} />
      <SubmitButton needs={[mobile, code]} onTap={confirm}>
        确认
      </SubmitButton>
    </AuthPage>
  )
}

/** Closes with "expired" when the permit does not count any more: a new code brings another. */
export function ResetPasswordPage({ mobile, code }: ResetArguments) {
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')

  const reset = async () => {
    if (!isPasswordAccepted(password, repeated)) return
    const request = { mobile, forget: code, new_pwd_1: password, new_pwd_2: repeated }
    const { ret } = await sendStep({
      send: () => ApiClient.post('/usr/forget_pwd_3/', request),
      done: '密码重置成功,请重新登录',
      goOn: () => navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false, loginArguments()),
    })
    if (ret === Answer.expiredCode) navigator.pop('expired')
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
