import { useRef, useState } from 'react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { inTurn } from '@/core/inTurn'
import { ApiClient } from '@/net/ApiClient'
import { UserApi } from '@/people/UserApi'
import { showToast } from '@/platform/showToast'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SwitchRow } from '@/ui/rows/SwitchRow'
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

async function fetchSwitches(): Promise<Switches | undefined> {
  const user = await UserApi.fetchPrivacy()
  return user && (Object.fromEntries(names.map((name) => [name, user[name] === '1' ? '1' : '0'])) as Switches)
}

/** Who may comment on the user and mention him. Each tap is saved at once, so every way out is free. */
export function PrivacySettingsPage({ title }: PrivacySettingsPageProps) {
  const bloc = useOwned(() => new RecordBloc(fetchSwitches))
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title={title} />}
      buildContent={(stored) => <PrivacySwitches stored={stored} />}
    />
  )
}

function PrivacySwitches({ stored }: { stored: Switches }) {
  const [shown, setShown] = useState(stored)
  /** As the user wants them, and as the server has them. */
  const wanted = useRef(stored)
  const saved = useRef(stored)
  const [run] = useState(() => inTurn(1))

  const set = (name: Switch, value: '0' | '1') => {
    wanted.current = { ...wanted.current, [name]: value }
    setShown(wanted.current)
  }
  const change = async (name: Switch, value: boolean) => {
    set(name, value ? '1' : '0')
    await run(async () => {
      // The touched one alone: the others may have been changed on another phone since.
      const sent = { [name]: wanted.current[name] }
      const response = await ApiClient.post('/usr/set_privacy/', sent)
      if (response.ok) saved.current = { ...saved.current, ...sent }
      else {
        set(name, saved.current[name])
        showToast(response.reasonOr('操作失败'))
      }
    })
  }
  return names.map((name) => (
    <SwitchRow
      key={name}
      className={styles.row}
      title={titles[name]}
      value={shown[name] === '1'}
      onChange={(value) => change(name, value)}
    />
  ))
}
