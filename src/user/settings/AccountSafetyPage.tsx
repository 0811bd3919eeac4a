/*
 * Offers one row that leads to the password page. Its wording depends on whether the account has a
 * password yet, and the same words become the title of the page it opens.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { SettingRow } from './SettingRow'

interface AccountSafetyPageProps {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/accountSafetyPage': AccountSafetyPageProps
  }
}

export function AccountSafetyPage({ title }: AccountSafetyPageProps) {
  // Only "0" means that a password is to be set. Any other value, or no user, gives the wording
  // for changing it.
  const password = AppGlobals.currentUser?.hpd === '0' ? '设置密码' : '修改密码'
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} scrolls>
      <SettingRow
        title={password}
        hint="点击设置"
        onTap={() => navigator.push(RouteTable.revisePwdPage, { title: password })}
      />
    </PageScaffold>
  )
}
