/*
 * Stacks two pictures under a title bar, with no state and no request of its own. The first takes
 * no taps; the second sits in a debounced tap area that pushes the route of the invitation
 * activity with `index: 1`.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './SecurityCenterPage.module.css'

/** How the platform protects its users, and the link to the invitation campaign. */
export function SecurityCenterPage() {
  return (
    <PageScaffold bar={<CommonAppBar title="安全中心" />} className={styles.page} scrolls>
      <img src={AppImages.securityCenterHead} alt="平台保障" />
      <DebouncedTapArea onTap={() => navigator.push(RouteTable.homeInvitationActivityPage, { index: 1 })}>
        <img src={AppImages.securityCenterActivity} alt="邀请好友" />
      </DebouncedTapArea>
    </PageScaffold>
  )
}
