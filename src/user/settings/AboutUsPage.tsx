/*
 * Shows the product's name and version and opens its agreements, each by a row that pushes the
 * same page with another protocol type. Two quick taps on the logo ask the server whether the user
 * may see the staff's tools, and the page for them opens only if the answer is ok. The time of the
 * last tap is the only state.
 */
import { type MouseEvent, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ProtocolType } from '@/models/ProtocolType'
import { ApiClient } from '@/net/ApiClient'
import { clientVersion } from '@/net/ServerConfig'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AboutUsPage.module.css'
import { SettingRow } from './SettingRow'

interface AboutUsPageProps {
  title: string
}

/**
 * Merges this path into the navigator's type map, so its arguments are checked at compile time. It
 * adds nothing at runtime.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/aboutUsPage': AboutUsPageProps
  }
}

const agreement = (title: string, protocolType: ProtocolType) => (
  <SettingRow title={title} onTap={() => navigator.push(RouteTable.protocolPage, { protocolType })} />
)

/** Opens the staff's tools. For other users nothing happens, without a message: they need not know about the tools. */
const openStaffTools = () =>
  openOnAnswer(
    'staff tools',
    () => ApiClient.get('/usr/official_register_camerist/'),
    ({ ok }) => ok && navigator.push(RouteTable.adminToolsPage),
  )

/** In milliseconds, between two taps on the logo. Not every phone fires `dblclick` for them. */
const doubleTapTime = 400

/** Name, version and agreements. */
export function AboutUsPage({ title }: AboutUsPageProps) {
  // Photographers get a third agreement. Without a signed-in user this is false.
  const isPhotographer = AppGlobals.currentUser?.localType === '1'
  // Minus infinity makes the first tap infinitely late, so it can't count as a second one. A ref
  // is enough, because a tap changes nothing on the screen.
  const lastTap = useRef(Number.NEGATIVE_INFINITY)
  const tapLogo = ({ timeStamp }: MouseEvent) => {
    // Taps at 1000 and 1300 are 300 apart and open the tools; at 1000 and 1400 they don't, as the
    // limit itself is excluded.
    if (timeStamp - lastTap.current < doubleTapTime) openStaffTools()
    // Stored after the comparison, or each tap would be compared with itself.
    lastTap.current = timeStamp
  }
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} scrolls>
      <header className={styles.product}>
        <button type="button" tabIndex={-1} onClick={tapLogo}>
          <img src={AppImages.quovixnestLogo} alt="" />
        </button>
        <h2>Quovix</h2>
        <p>V{clientVersion}</p>
      </header>
      {agreement('用户协议', ProtocolType.User)}
      {agreement('隐私政策', ProtocolType.Privacy)}
      {isPhotographer && agreement('平台服务协议', ProtocolType.Camerist)}
      <footer className={styles.maker}>
        <p>澜舟谷科技</p>
        <p>让每一次拍摄都值得记住</p>
      </footer>
    </PageScaffold>
  )
}
