import { AppImages } from '@/ui/AppImages'
import { PopupOverlays } from '@/ui/dialogs/PopupOverlays'
import styles from './UploadWarningSheet.module.css'

/** Asks the user not to leave the app during an upload. */
function UploadWarningSheet() {
  return (
    <div className={styles.card}>
      <img src={AppImages.uploadError} alt="" className={styles.picture} />
      {'上传过程中，请勿退出Quovix，\n以免上传失败。'}
    </div>
  )
}

/** Shows the warning for three seconds over the page whose upload has started. */
export function showUploadWarning(onEnd?: () => void) {
  PopupOverlays.showTimedNotice(<UploadWarningSheet />, { time: 3000, onEnd })
}
