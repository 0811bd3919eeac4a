/*
 * Shows the form for an account password and sends it. The `hpd` mark of the current user decides
 * between two variants, and with it the old password field, the endpoint, the button text and the
 * toast. A tap on the button runs `change`, which checks the new passwords, sends them through
 * `request`, and ends the session once the server has accepted.
 */
import { useState } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'
import { showToast } from '@/platform/showToast'
import { PasswordField } from './AuthFormField'
import { AuthPage } from './AuthPage'
import { isPasswordAccepted, PasswordNote } from './newPassword'
import { SubmitButton } from './SubmitButton'
import { endUserSession } from './userSession'

interface ChangePasswordArguments {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/revisePwdPage': ChangePasswordArguments
  }
}

/** Sets the account's first password, or changes it. */
export function ChangePasswordPage({ title }: ChangePasswordArguments) {
  const [old, setOld] = useState('')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  // With no current user this is `undefined === '0'`, so the page falls back to the variant that
  // asks for the old password.
  const isFirst = AppGlobals.currentUser?.hpd === '0'

  const request = () =>
    isFirst
      ? ApiClient.post('/usr/set_password//', { password, password2: repeated }, { toast: true })
      : ApiClient.post(
          '/usr/change_password/',
          { old_password: old, new_password1: password, new_password2: repeated },
          { toast: true },
        )

  const change = async () => {
    if (!isPasswordAccepted(password, repeated)) return
    // A refusal leaves the inputs and the session as they are, so the user can correct them and
    // try again.
    const response = await request()
    tellRefusal(response)
    if (!response.ok) return
    showToast(isFirst ? '密码设置成功,请重新登录' : '密码修改成功,请重新登录')
    endUserSession()
  }

  return (
    <AuthPage title={title}>
      {!isFirst && <PasswordField hint="请输入旧密码" value={old} onChange={setOld} autoComplete="current-password" />}
      <PasswordField hint="请输入新密码" value={password} onChange={setPassword} autoComplete="new-password" />
      <PasswordField hint="请再次输入新密码" value={repeated} onChange={setRepeated} autoComplete="new-password" />
      <PasswordNote />
      <SubmitButton onTap={change}>{isFirst ? '设置密码' : '确认修改'}</SubmitButton>
    </AuthPage>
  )
}
