/*
 * Offers a plain form for login by password, and a way in for guests. The browser holds the
 * inputs, and `logIn` reads them from the form by their names. Opening the page also fetches
 * background pictures and stores them for use elsewhere.
 */
import { type FormEvent, useEffect, useState } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { loginType, setLoginTypeShown } from './loginType'
import styles from './StandInLoginPage.module.css'
import { startUserSession } from './userSession'

const backgroundsKey = 'TOURIST_LOGIN_BACKGROUND_IMAGE'

/** Pictures for the login prompt that a guest finds over the tabs. */
async function fetchBackgrounds() {
  const { data } = await ApiClient.get('/main/login_backend/')
  // An answer that is not a list leaves the stored pictures as they were.
  if (Array.isArray(data)) PreferencesStore.putStringList(backgroundsKey, data.map(String))
}

/** Login by password, until the login pages are built. */
export function StandInLoginPage() {
  const [isBusy, setBusy] = useState(false)
  const isStart = loginType() === ''

  // The empty dependency list ties the fetch to the mounting of the page; the form doesn't wait
  // for it.
  useEffect(() => {
    fetchBackgrounds()
  }, [])

  const logIn = async (event: FormEvent<HTMLFormElement>) => {
    // Otherwise the browser would submit the form itself and reload the app.
    event.preventDefault()
    // Has to be read before the first `await`: `currentTarget` is set only while the event is
    // being handled.
    const form = new FormData(event.currentTarget)
    const mobile = String(form.get('mobile'))
    setBusy(true)
    const request = { username: mobile, status: '0', password: String(form.get('password')) }
    const response = await ApiClient.post('/usr/login/', request, { toast: true })
    if (response.ok) {
      // The session must be in place before the main page opens.
      await startUserSession(response.data, mobile)
      navigator.pushAndRemoveUntil(RouteTable.mainTabPage, () => false)
      return
    }
    if (response.ret !== '0') showToast(response.message)
    // Only a refusal enables the button again; after a success the page is gone.
    setBusy(false)
  }

  // `isStart` dates from the last render, so marking the login as shown doesn't change which
  // branch is taken. At the start there is no page to pop, hence the replacement.
  const lookAround = () => {
    setLoginTypeShown()
    if (isStart) navigator.replace(RouteTable.mainTabPage)
    else navigator.pop()
  }

  return (
    <form className={styles.page} onSubmit={logIn}>
      <h1>手机号登录</h1>
      <input name="mobile" type="tel" inputMode="numeric" autoComplete="username" placeholder="请输入手机号" required />
      <input name="password" type="password" autoComplete="current-password" placeholder="请输入密码" required />
      <button type="submit" className={styles.submit} disabled={isBusy}>
        登录
      </button>
      <button type="button" className={styles.guest} onClick={lookAround}>
        随便逛逛
      </button>
    </form>
  )
}
