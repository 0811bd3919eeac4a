import { requireLogin } from '@/auth/requireLogin'
import { useBlocState } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab, showTab } from '@/models/mainTabs'
import { profileRefreshBloc } from '@/models/ProfileRefreshBloc'
import { chooseUpload } from '@/publish/chooseUpload'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './HomeTopBar.module.css'

/** The own face, the logo, and what one does most: photographers show works, others scan. */
export function HomeTopBar() {
  useBlocState(profileRefreshBloc)
  const user = AppGlobals.currentUser
  return (
    <CommonAppBar
      flat
      leading={
        <DebouncedTapArea
          className={styles.face}
          data-small
          aria-label="我的主页"
          onTap={() => requireLogin(() => showTab(MainTab.own))}
        >
          <NetworkImageView address={user?.photo_url} imageType={QVImageType.head_circle} width={30} />
        </DebouncedTapArea>
      }
      title={<img className={styles.logo} src={AppImages.hulorinLogo} alt="Quovix" />}
      actions={
        user?.is_show_camerist === '1' ? (
          <DebouncedTapArea className={styles.action} data-small onTap={() => chooseUpload()}>
            <img src={AppImages.homeWork} alt="上传作品" />
          </DebouncedTapArea>
        ) : (
          <DebouncedTapArea
            className={styles.action}
            data-small
            onTap={() => requireLogin(() => navigator.push(RouteTable.barcodeReaderPage))}
          >
            <img src={AppImages.scanning} alt="扫一扫" />
          </DebouncedTapArea>
        )
      }
    />
  )
}
