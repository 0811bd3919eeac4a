import { useEffect, useState } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned, useRecord } from '@/core/bloc/useBloc'
import { inTurn } from '@/core/inTurn'
import { navigator } from '@/core/navigator'
import { useLatest } from '@/core/useLatest'
import { ApiClient } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { UserApi } from '@/people/UserApi'
import { appLifecycle } from '@/platform/appWindow'
import { showToast } from '@/platform/showToast'
import { SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { usePageKey } from '@/ui/visual/AppPageRoute'
import { RecordPage } from '@/ui/visual/RecordPage'
import styles from './switches.module.css'

interface PrivacySettingsPageProps {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/privacySettingPage': PrivacySettingsPageProps
  }
}

const titles = {
  allow_fans_comment_me: '只允许关注我的人评论我',
  allow_my_focus_at_me: '只允许我关注的人@我',
  dont_recommend_to_addr_book: '不把我推荐给通讯录好友',
}

type Switch = keyof typeof titles
type Switches = Record<Switch, '0' | '1'>

const names = Object.keys(titles) as Switch[]

/** One request after the other. The page closes before its values are saved: opened again, it must not load the old ones. */
const run = inTurn(1)

const fetchSwitches = () =>
  run(async (): Promise<Switches | undefined> => {
    const user = await UserApi.fetchPrivacy()
    return user && (Object.fromEntries(names.map((name) => [name, user[name] === '1' ? '1' : '0'])) as Switches)
  })

/** `changed` names the switches that the user has changed: another phone may have changed the others since. */
async function save(values: Switches, changed: Switch[]): Promise<boolean> {
  SystemSettingsStore.save(values)
  const isSameAccount = rememberAccount()
  return run(async () => {
    if (!isSameAccount()) return false
    const response = await ApiClient.post('/usr/set_privacy/', { ...values, changed })
    const reason = !response.ok && changed.length > 0 && response.reasonOr('请重试')
    if (reason) showToast(`${changed.map((name) => `「${titles[name]}」`).join('')}未保存，${reason}`)
    return response.ok
  })
}

/** Switches for who may comment on the user's entries and mention the user. They are saved when the page closes. */
export function PrivacySettingsPage({ title }: PrivacySettingsPageProps) {
  const bloc = useOwned(() => new RecordBloc(fetchSwitches))
  const stored = useRecord(bloc)
  const [touched, setTouched] = useState<Partial<Switches>>({})
  const values = stored && { ...stored, ...touched }
  const changed = names.filter((name) => values?.[name] !== stored?.[name])

  const leave = useLatest(() => {
    if (values) save(values, changed)
    navigator.pop()
  })
  const page = usePageKey()
  useEffect(() => {
    const goBack = () => {
      leave()
      return true
    }
    return navigator.onBack(goBack, page)
  }, [leave, page])

  /** Saves when the app goes to the background: the phone may end it there, and the changes would be lost. */
  const saveEarly = useLatest(async () => {
    if (!values || changed.length === 0 || !(await save(values, changed))) return
    bloc.show(values)
    // Switches that were tapped during the request still have to be saved.
    setTouched((latest) => (latest === touched ? {} : latest))
  })
  useEffect(() => {
    const subscription = appLifecycle.subscribe((state) => state === 'paused' && saveEarly())
    return () => subscription.unsubscribe()
  }, [saveEarly])

  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title={title} onBack={leave} />}
      buildContent={(known) =>
        names.map((name) => (
          <SwitchRow
            key={name}
            className={styles.row}
            title={titles[name]}
            value={(touched[name] ?? known[name]) === '1'}
            onChange={(value) => setTouched({ ...touched, [name]: value ? '1' : '0' })}
          />
        ))
      }
    />
  )
}
