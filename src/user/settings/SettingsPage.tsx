/*
 * Lists links to other settings pages and ends with the logout button. Each row is made by `open`,
 * which pushes its route on a tap. The logout first asks in a dialog; only confirming it ends the
 * session, behind a loading indicator.
 */
import { endUserSession } from '@/auth/userSession'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { SettingRow } from './SettingRow'
import styles from './SettingsPage.module.css'

interface SettingsPageProps {
  /** "1": opened in photographer mode. */
  status?: string
}

/**
 * The title is used twice: as the label of the row and as an argument of the route, so that the
 * opened page can show the same words in its bar.
 */
const open = (title: string, route: Parameters<typeof navigator.push>[0]) => (
  <SettingRow key={title} title={title} onTap={() => navigator.push(route, { title })} />
)

/** The settings of the user's account, and the logout. */
export function SettingsPage({ status }: SettingsPageProps) {
  // 我的账户 is left out for the status "0" alone: without any status the row is shown.
  return (
    <PageScaffold bar={<CommonAppBar title="系统设置" />} className={styles.page} scrolls>
      <section>{open('账号安全', RouteTable.accountSafetyPage)}</section>
      <section>
        {open('隐私设置', RouteTable.privacySettingPage)}
        {open('通知设置', RouteTable.systemNotificationPage)}
      </section>
      <section>
        {status !== '0' && open('我的账户', RouteTable.myAccountPage)}
        {open('我的佣金', RouteTable.myCommissionPage)}
        {open('帮助与客服', RouteTable.helpAndServicePage)}
        {open('关于我们', RouteTable.aboutUsPage)}
      </section>
      <StyledButton className={styles.leave} width={85} height={26} onTap={askToLogOut}>
        退出登录
      </StyledButton>
    </PageScaffold>
  )
}

function askToLogOut() {
  // Read when the question opens, and kept for `onConfirm`. With nobody logged in, both values are
  // undefined and the general question is shown.
  const { username, is_show_camerist } = AppGlobals.currentUser ?? {}
  AlertDialogs.showAlert({
    content: is_show_camerist === '1' ? '退出登录您将丢失未发布的摄影服务数据' : '您是否要退出登录',
    confirmText: '确定退出',
    async onConfirm() {
      LoadingDialog.show()
      await endUserSession({ loggedOut: username })
      LoadingDialog.hide()
    },
  })
}
