import { type CSSProperties, type RefObject, useEffect, useRef } from 'react'
import { navigator } from '@/core/navigator'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import styles from './CoverBar.module.css'
import { DebouncedTapArea } from './DebouncedTapArea'

export interface CoverBarProps {
  title: string
  /** What scrolls under the bar, with the cover at its top. */
  scroller: RefObject<HTMLElement | null>
  cover: RefObject<HTMLElement | null>
  /** Left out where there is nothing to share yet. */
  onShare?: () => void
  /** In px of the design, like the size of the title. */
  height?: number
  titleSize?: number
  /** The white ground fades in from the first pixel of scrolling. Icons and title switch later, all at once. */
  whitensAtOnce?: boolean
}

/** Scroll distance after which icons and title change, in px of the design. */
const calm = 50

/** Back and share over a cover. When that has been scrolled away, it is a white bar with a title. */
export function CoverBar(props: CoverBarProps) {
  const { title, scroller, cover, onShare, height = 44, titleSize = 18, whitensAtOnce = false } = props
  const bar = useRef<HTMLElement>(null)
  useEffect(() => {
    const element = scroller.current
    const follow = () => {
      if (!element || !cover.current || !bar.current) return
      const { scrollTop } = element
      const change = ScreenMetrics.width(calm)
      const start = whitensAtOnce ? 0 : change
      const end = cover.current.offsetHeight - bar.current.offsetHeight
      const ground = Math.min(Math.max((scrollTop - start) / Math.max(1, end - start), 0), 1)
      const isChanged = scrollTop > change
      const light = whitensAtOnce ? Number(!isChanged) : 1 - ground
      const { style } = bar.current
      style.setProperty('--ground', String(ground))
      style.setProperty('--light', String(light))
      style.setProperty('--dark', String(isChanged ? ground : 0))
    }
    follow()
    element?.addEventListener('scroll', follow, { passive: true })
    return () => element?.removeEventListener('scroll', follow)
  }, [scroller, cover, whitensAtOnce])
  return (
    <header ref={bar} className={styles.bar} style={{ '--height': rem(height) } as CSSProperties}>
      <DebouncedTapArea data-small className={styles.button} aria-label="返回" onTap={() => navigator.pop()}>
        <img src={AppImages.backWhite} alt="" />
        <img src={AppImages.backGray} alt="" />
      </DebouncedTapArea>
      <h1 style={{ fontSize: rem(titleSize) }}>{title}</h1>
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
