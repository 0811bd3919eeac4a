import { type CSSProperties, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { rem } from '@/ui/rem'
import styles from './RoundUnderlineTabIndicator.module.css'
import { type TabController, useTabState } from './TabController'

interface RoundUnderlineTabIndicatorProps {
  tabs: TabController
  titles: readonly ReactNode[]
  /** Takes the tap, instead of choosing the tab. */
  onTap?: (index: number) => void
  /** The tabs are as wide as their titles, and the row scrolls. Otherwise they share its width. */
  scrolls?: boolean
  /** The bar belongs to the title, not to the whole tab. */
  underTitle?: boolean
  /** By how much the bar is shorter at each end, in px of the design. */
  inset?: number
  thickness?: number
  color?: string
  /** Size, font and colour of the row; the chosen tab has `aria-selected`. */
  className?: string
}

interface Box {
  left: number
  width: number
}

/** A row of tabs with a short round bar under the chosen one, which follows the finger from page to page. */
export function RoundUnderlineTabIndicator(props: RoundUnderlineTabIndicatorProps) {
  const {
    tabs,
    titles,
    onTap = (place) => tabs.select(place),
    scrolls = false,
    underTitle = false,
    inset = 15,
    thickness = 4,
    color,
    className = '',
  } = props
  const { index, position, isHeld } = useTabState(tabs)
  const { row, boxes } = useBoxes(titles.length, underTitle)

  const isFirst = useRef(true)
  useEffect(() => {
    const element = row.current
    const box = boxes[index]
    if (!scrolls || !element || !box) return
    const left = box.left + box.width / 2 - element.clientWidth / 2
    element.scrollTo({ left, behavior: isFirst.current ? 'instant' : 'smooth' })
    isFirst.current = false
  }, [scrolls, row, boxes, index])

  return (
    <div ref={row} role="tablist" className={`${styles.row} ${scrolls ? styles.scrolling : ''} ${className}`}>
      {titles.map((title, place) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a tab is its place
          key={place}
          type="button"
          role="tab"
          data-small
          aria-selected={place === index}
          onClick={() => {
            closeKeyboard()
            onTap(place)
          }}
        >
          <span>{title}</span>
        </button>
      ))}
      <div
        className={styles.bar}
        data-held={isHeld}
        style={{ ...between(boxes, position), height: rem(thickness), padding: `0 ${rem(inset)}`, color }}
      />
    </div>
  )
}

/** Measures the tabs, or their titles, and follows changes of their size. */
function useBoxes(count: number, underTitle: boolean) {
  const row = useRef<HTMLDivElement>(null)
  const [boxes, setBoxes] = useState<Box[]>([])
  useLayoutEffect(() => {
    const element = row.current
    if (!element) return
    const tabs = [...element.children].slice(0, count) as HTMLElement[]
    const titles = tabs.map((tab) => tab.firstElementChild as HTMLElement)
    const measure = () =>
      setBoxes(
        tabs.map((tab, place) => {
          const title = titles[place]
          return underTitle && title
            ? { left: tab.offsetLeft + title.offsetLeft, width: title.offsetWidth }
            : { left: tab.offsetLeft, width: tab.offsetWidth }
        }),
      )
    measure()
    const observer = new ResizeObserver(measure)
    for (const watched of [element, ...titles]) observer.observe(watched)
    return () => observer.disconnect()
  }, [count, underTitle])
  return { row, boxes }
}

function between(boxes: Box[], position: number): CSSProperties {
  const [before, after] = [boxes[Math.floor(position)], boxes[Math.ceil(position)]]
  if (!before || !after) return { visibility: 'hidden' }
  const part = position % 1
  const mix = (one: number, other: number) => one + (other - one) * part
  return { left: mix(before.left, after.left), width: mix(before.width, after.width) }
}
