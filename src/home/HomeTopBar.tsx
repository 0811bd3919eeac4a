/*
 * Draws the bar at the top of the home page from the signed-in user. The avatar and the choice
 * between upload and scan both come from `AppGlobals.user`. Avatar and scan button go through
 * `requireLogin`, while the upload button, drawn only for a user flagged as photographer, calls
 * `chooseUpload` directly.
 */
import { requireLogin } from '@/auth/requireLogin'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab, showTab } from '@/models/mainTabs'
import { askCamera } from '@/platform/media/askCamera'
import { showToast } from '@/platform/showToast'
import { chooseUpload } from '@/publish/chooseUpload'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './HomeTopBar.module.css'

async function openScanner() {
  // Taken before the wait: the user may have gone elsewhere by the time the camera is granted, and
  // the scanner must not open on top of another page.
  const isHere = rememberPlace()
  // A refusal is told wherever the user is by then; only the push depends on the place.
  if (!(await askCamera())) showToast('无法扫码，请检查相机权限')
  else if (isHere()) navigator.push(RouteTable.barcodeReaderPage)
}

/** The user's avatar, the logo, and a button: photographers upload works, other users scan a code. */
export function HomeTopBar() {
  const face = useSubject(AppGlobals.user, (user) => user?.photo_url)
  // Without a user the comparison gives false, so guests see the scan button.
  const isPhotographer = useSubject(AppGlobals.user, (user) => user?.is_show_camerist === '1')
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
          <NetworkImageView address={face} imageType={QVImageType.head_circle} width={30} />
        </DebouncedTapArea>
      }
      title={<img className={styles.logo} src={AppImages.hulorinLogo} alt="Quovix" />}
      actions={
        isPhotographer ? (
          <DebouncedTapArea className={styles.action} data-small onTap={() => chooseUpload()}>
            <img src={AppImages.homeWork} alt="上传作品" />
          </DebouncedTapArea>
        ) : (
          <DebouncedTapArea className={styles.action} data-small onTap={() => requireLogin(openScanner)}>
            <img src={AppImages.scanning} alt="扫一扫" />
          </DebouncedTapArea>
        )
      }
    />
  )
}
