/*
 * Logs in with mobile number and password, and links to registration and password reset. The
 * button calls `logIn` once both fields are filled; until then `SubmitButton` moves the cursor to
 * an empty one.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PasswordField } from './AuthFormField'
import { AuthPage } from './AuthPage'
import { finishLogin } from './finishLogin'
import { MobileField } from './MobileField'
import styles from './PasswordLoginPage.module.css'
import { SocialLoginRow } from './SocialLoginRow'
import { SubmitButton } from './SubmitButton'

export function PasswordLoginPage() {
  const [mobile, setMobile] = useState('')
  const [password, setPassword] = useState('')

  const logIn = () => {
    // The endpoint is shared with `SmsLoginPage`: status '0' goes with a `password`, '1' with a
    // `check_code`.
    const request = { username: mobile, status: '0', password }
    // The pending request goes to `finishLogin`, which takes over from there. Its promise is
    // returned so that `SubmitButton` can ignore further taps until the login has ended.
    return finishLogin(ApiClient.post('/usr/login/', request, { toast: true }), mobile)
  }

  return (
    <AuthPage branded title="账号登录" foot={<SocialLoginRow />}>
      <MobileField value={mobile} onChange={setMobile} />
      <PasswordField hint="输入密码" value={password} onChange={setPassword} autoComplete="current-password" />
      <SubmitButton needs={[mobile, password]} onTap={logIn}>
        确认登录
      </SubmitButton>
      <div className={styles.links}>
        <DebouncedTapArea data-small className={styles.register} onTap={() => navigator.push(RouteTable.registerPage)}>
          注册
        </DebouncedTapArea>
        <DebouncedTapArea
          data-small
          className={styles.forgotten}
          onTap={() => navigator.push(RouteTable.forgetPwdPage)}
        >
          忘记密码？
        </DebouncedTapArea>
      </div>
    </AuthPage>
  )
}
