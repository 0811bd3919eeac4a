import { type RefObject, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { AppImages } from '@/ui/AppImages'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './CoverBar.module.css'
import { DebouncedTapArea } from './DebouncedTapArea'

interface CoverBarProps {
  title: string
  /** What scrolls under the bar, with the cover at its top. */
  scroller: RefObject<HTMLElement | null>
  cover: RefObject<HTMLElement | null>
  /** Left out where there is nothing to share yet. */
  onShare?: () => void
}

/** So far the cover may move before the bar begins to show. */
const calm = 50

/** Back and share over a cover. When that has been scrolled away, it is a white bar with a title. */
export function CoverBar({ title, scroller, cover, onShare }: CoverBarProps) {
  const bar = useRef<HTMLElement>(null)
  useEffect(() => {
    const element = scroller.current
    const follow = () => {
      if (!element || !cover.current || !bar.current) return
      const start = ScreenMetrics.width(calm)
      const end = cover.current.offsetHeight - bar.current.offsetHeight
      const shown = (element.scrollTop - start) / Math.max(1, end - start)
      bar.current.style.setProperty('--shown', String(Math.min(Math.max(shown, 0), 1)))
    }
    follow()
    element?.addEventListener('scroll', follow, { passive: true })
    return () => element?.removeEventListener('scroll', follow)
  }, [scroller, cover])
  return (
    <header ref={bar} className={styles.bar}>
      <DebouncedTapArea data-small className={styles.button} aria-label="返回" onTap={() => navigator.pop()}>
        <img src={AppImages.backWhite} alt="" />
        <img src={AppImages.backGray} alt="" />
      </DebouncedTapArea>
      <h1>{title}</h1>
      {onShare ? (
        <DebouncedTapArea data-small className={styles.button} aria-label="分享" onTap={onShare}>
          <img src={AppImages.circleShareWhite} alt="" />
          <img src={AppImages.share} alt="" />
        </DebouncedTapArea>
      ) : (
        <span className={styles.place} />
      )}
    </header>
  )
}
