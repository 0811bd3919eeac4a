import { useSubject } from '@/core/useSubject'
import type { UploadedImage } from '@/models/UploadedImage'
import styles from './FileProgressBar.module.css'
import { UploadImageTaskManager } from './UploadImageTaskManager'

/** Lies at the foot of a picture while it is on its way to the server. */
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
