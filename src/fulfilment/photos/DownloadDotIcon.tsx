/*
 * Draws the download button of the album, with a dot on it while `hasDot` is set; it keeps no
 * state, so the caller decides what a tap does during a download.
 */
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './DownloadDotIcon.module.css'

interface DownloadDotIconProps {
  /** The album is being downloaded. */
  hasDot: boolean
  onTap: () => void
}

export const DownloadDotIcon = ({ hasDot, onTap }: DownloadDotIconProps) => (
  <DebouncedTapArea data-small className={styles.icon} aria-label="下载相册" onTap={onTap}>
    <img src={AppImages.download} alt="" />
    {hasDot && <i className={styles.dot} />}
  </DebouncedTapArea>
)
