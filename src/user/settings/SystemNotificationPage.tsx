/*
 * Shows a switch for each kind of notification and keeps the choices. The settings are read from
 * storage when the page opens; each change then goes to the page's state, to `AppGlobals` and to
 * storage. A note appears below the switches if the platform turns out unable to show
 * notifications.
 */
import { useEffect, useState } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { canNotify } from '@/platform/startAppWorker'
import { NotificationSettings, SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './switches.module.css'

interface SystemNotificationPageProps {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/systemNotificationPage': SystemNotificationPageProps
  }
}

/**
 * The rows appear in this order. `keyof` makes the compiler refuse a name that is no field of the
 * settings.
 */
const switches: [title: string, name: keyof NotificationSettings][] = [
  ['赞和收藏', 'notification_like'],
  ['新增关注', 'notification_attention'],
  ['评论', 'notification_review'],
  ['@', 'notification_at'],
  ['关注人发布新动态', 'notification_dynamic'],
]

/** Which notifications the phone shows. Stored on this phone only. */
export function SystemNotificationPage({ title }: SystemNotificationPageProps) {
  const [settings, setSettings] = useState(() => NotificationSettings.fromJson(SystemSettingsStore.load()))
  // True until `canNotify` has answered, so that the note does not flash up while the page opens.
  const [canShow, setCanShow] = useState(true)
  useEffect(() => void canNotify().then(setCanShow), [])
  const change = (name: keyof NotificationSettings, value: boolean) => {
    // A new object, because React skips the render if it gets the same one again. The later source
    // wins: switching off `notification_like` replaces that field and keeps the other values from
    // `settings`.
    const next = Object.assign(new NotificationSettings(), settings, { [name]: value })
    setSettings(next)
    AppGlobals.notificationSettings = next
    SystemSettingsStore.save(next)
  }
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} className={styles.inset} scrolls>
      {switches.map(([name, key]) => (
        <SwitchRow
          key={key}
          className={styles.row}
          title={name}
          value={settings[key]}
          onChange={(value) => change(key, value)}
        />
      ))}
      {!canShow && <p className={styles.note}>当前地址无法显示手机通知</p>}
    </PageScaffold>
  )
}
