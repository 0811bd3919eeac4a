import { ExclamationCircleOutline } from 'antd-mobile-icons'
import { type MouseEvent, useEffect, useState } from 'react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { AppImages } from '@/ui/AppImages'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { rem } from '@/ui/rem'
import styles from './PictureStandIns.module.css'

/** What stands in for a picture that is not there: another picture, or a plain area. */
export type StandIn = 'head' | 'circle' | 'picture' | 'plain'

const pictures = {
  head: AppImages.testHeadimage,
  circle: AppImages.loadFailCircle,
  picture: AppImages.loadError,
}

/** Shown while a picture loads. */
export function PicturePlaceholder({ of }: { of: StandIn | undefined }) {
  if (of === 'plain') return <span className={styles.plain} />
  const isHead = of === 'head'
  return (
    <span role="img" aria-label="加载中" className={isHead ? styles.face : styles.loading}>
      {isHead && <img src={AppImages.testHeadimage} alt="" className={styles.picture} />}
      <LateSpinner />
    </span>
  )
}

/**
 * A spinner after one second. In a list that scrolls fast dozens of pictures load at once, and as many animations make a slow
 * phone stutter.
 */
function LateSpinner() {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 1000)
    return () => clearTimeout(timer)
  }, [])
  return isLate && <SmallSpinner atOnce />
}

interface PictureErrorProps {
  of: StandIn | undefined
  text?: string
  onRetry: () => void
}

/** Shown when a picture could not be loaded: its stand-in or, without one, a button that tries again. */
export function PictureError({ of, text, onRetry }: PictureErrorProps) {
  if (of === 'plain') return <span className={styles.plain} />
  if (of) return <img src={pictures[of]} alt="" className={styles.picture} />
  const retry = (event: MouseEvent) => {
    event.stopPropagation()
    onRetry()
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: pictures stand in buttons, which may hold no others
    // biome-ignore lint/a11y/useKeyWithClickEvents: for touch alone
    <span role="button" tabIndex={-1} className={styles.retry} onClick={retry}>
      <ExclamationCircleOutline fontSize={rem(24)} />
      <span>{text ?? (ConnectivityMonitor.lastResult === 'none' ? '网络出错了~' : '重新加载~')}</span>
    </span>
  )
}
