import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { type PagerGestures, PagerMotion, pageGap } from './PagerMotion'
import styles from './ZoomablePager.module.css'

interface ZoomablePagerProps extends PagerGestures {
  buildPage: (place: number) => ReactNode
}

/**
 * The swipeable pages of all picture viewers, on black. Only the current page and its neighbours are drawn. A `ZoomableImage`
 * in a page can be zoomed and moved.
 */
export function ZoomablePager(props: ZoomablePagerProps) {
  const { index, count, buildPage } = props
  const frame = useRef<HTMLDivElement>(null)
  const motion = useRef<PagerMotion>(undefined)
  const latest = useRef(props)
  latest.current = props

  useLayoutEffect(() => {
    if (!frame.current) return
    motion.current = new PagerMotion(frame.current, () => latest.current)
    return motion.current.connect()
  }, [])
  useLayoutEffect(() => motion.current?.show(index), [index])

  const places = [index - 1, index, index + 1].filter((place) => place >= 0 && place < count)
  return (
    <div ref={frame} className={styles.frame}>
      <div className={styles.ground} />
      <div className={styles.strip}>
        {places.map((place) => (
          <div
            key={place}
            className={styles.page}
            inert={place !== index}
            style={{ left: `calc(${place} * (100% + ${pageGap}px))` }}
          >
            {buildPage(place)}
          </div>
        ))}
      </div>
    </div>
  )
}
