import { useLayoutEffect, useRef } from 'react'
import { AppImages } from '@/ui/AppImages'
import { showInMiddle } from '@/ui/visual/showInMiddle'
import styles from './FilterColumn.module.css'

interface FilterColumnProps {
  names: readonly string[]
  /** The index of the chosen name. */
  chosen: number | undefined
  onTap: (index: number) => void
  /** The choice decides what the next column shows. */
  leading?: boolean
  /** The chosen one has a tick. */
  ticked?: boolean
}

/** Allows a line break in long region names at a natural place: 内蒙古 自治区. */
function withBreak(name: string) {
  const end = name.search(/自治|特别行政/)
  if (end < 1) return name
  return (
    <>
      {name.slice(0, end)}
      <wbr />
      {name.slice(end)}
    </>
  )
}

/** The options of a filter in a column, scrolled to the chosen one at the start. */
export function FilterColumn({ names, chosen, onTap, leading = false, ticked = false }: FilterColumnProps) {
  const column = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    showInMiddle(column.current, column.current?.querySelector('[aria-pressed="true"]'))
  }, [])
  return (
    <div ref={column} className={`${styles.column} ${leading ? styles.leading : ''}`}>
      {names.map((name, index) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: an option is its index; two may have the same name
          key={index}
          type="button"
          aria-pressed={index === chosen}
          onClick={() => onTap(index)}
        >
          <span>{withBreak(name)}</span>
          {ticked && index === chosen && <img src={AppImages.radioSelect} alt="" />}
        </button>
      ))}
    </div>
  )
}
