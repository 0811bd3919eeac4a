import { useSubject } from '@/core/useSubject'
import type { UploadedImage } from '@/models/UploadedImage'
import styles from './FileProgressBar.module.css'
import { UploadImageTaskManager } from './UploadImageTaskManager'

/** Upload progress at the foot of a picture, only while that is being sent. */
export function FileProgressBar({ image }: { image: UploadedImage }) {
  const share = useSubject(UploadImageTaskManager.instance.sending, (now) =>
    now?.image === image ? now.share : undefined,
  )
  return (
    share !== undefined && (
      <progress className={`${styles.bar} ${styles.onPicture}`} value={share} aria-label="上传进度" />
    )
  )
}
