/*
 * Registers an account by mobile number, SMS code and password, and logs it in with the same
 * answer. The code is requested through `CodeField`; `register` then checks the inputs, sends them
 * and passes the pending request to `finishLogin`. An invitation code follows in a request of its
 * own after the login.
 */
import { useState } from 'react'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { PasswordField } from './AuthFormField'
import { AuthPage } from './AuthPage'
import { CodeField } from './CodeField'
import { finishLogin } from './finishLogin'
import { InvitationField } from './InvitationField'
import { invitationInUse } from './invitationInUse'
import { LoginAgreementLine } from './LoginAgreementLine'
import { MobileField } from './MobileField'
import { isPasswordAccepted, PasswordNote } from './newPassword'
import { SubmitButton } from './SubmitButton'
import { sendInvitation } from './sendInvitation'
import { useMobile } from './useMobile'

export function RegisterPage() {
  const { mobile, setMobile, keepMobile } = useMobile(RouteTable.registerPage)
  const [code, setCode] = useState('')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  // The getter itself is passed, not its result, so React calls it for the first render only and
  // later edits are kept.
  const [invitation, setInvitation] = useState(invitationInUse.get)

  const register = async () => {
    // The button has no `needs`, so a tap gets here even with empty fields, and one toast covers
    // them all as well as unequal passwords.
    if (!mobile || !code || !password || password !== repeated) {
      showToast('您输入的信息有误,请重新输入')
      return
    }
    if (!isPasswordAccepted(password, repeated)) return
    const request = { mobile, check_code: code, password, password2: repeated }
    const isIn = await finishLogin(ApiClient.post('/usr/register_2/', request, { toast: true }), mobile)
    // Sent only once the login has succeeded, and not awaited. An empty field sends nothing.
    if (isIn && invitation) sendInvitation(invitation)
  }

  return (
    <AuthPage title="注册" foot={<LoginAgreementLine />}>
      <MobileField value={mobile} onChange={setMobile} />
      <CodeField
        value={code}
        onChange={setCode}
        mobile={mobile}
        onSent={keepMobile}
        request={() => ApiClient.post('/usr/register_1/', { mobile }, { toast: true })}
      />
      <PasswordField hint="输入密码" value={password} onChange={setPassword} autoComplete="new-password" />
      <PasswordField hint="再次输入密码" value={repeated} onChange={setRepeated} autoComplete="new-password" />
      <PasswordNote />
      <InvitationField value={invitation} onChange={setInvitation} />
      <SubmitButton onTap={register}>注册</SubmitButton>
    </AuthPage>
  )
}
