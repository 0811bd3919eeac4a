import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { clientVersion } from '@/net/ServerConfig'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './AboutUsPage.module.css'
import { ProtocolType } from './ProtocolType'
import { SettingRow } from './SettingRow'

interface AboutUsPageProps {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/aboutUsPage': AboutUsPageProps
  }
}

const agreement = (title: string, protocolType: ProtocolType) => (
  <SettingRow title={title} onTap={() => navigator.push(RouteTable.protocolPage, { protocolType })} />
)

/** Name, version and agreements. */
export function AboutUsPage({ title }: AboutUsPageProps) {
  const isPhotographer = AppGlobals.currentUser?.localType === '1'
  return (
    <PageScaffold bar={<CommonAppBar title={title} />} scrolls>
      <header className={styles.product}>
        <img src={AppImages.quovixnestLogo} alt="" />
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
