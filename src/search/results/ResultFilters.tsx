import { type RefObject, useEffect } from 'react'
import { createPortal } from 'react-dom'
import { useSubject } from '@/core/useSubject'
import { hideHeader } from '@/ui/visual/CollapsingTabs'
import {
  DropdownPanel,
  type DropdownPanelEntry,
  DropdownTabBar,
  type DropdownTabItem,
  type SelectedIndexController,
} from '@/ui/visual/DropdownTabBar'
import styles from './ResultFilters.module.css'

/** The props of a tab of the result page. */
export interface ResultTabProps {
  word: string
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
  /** The element for the tab's filters, which stays at the top when the header scrolls away. Null while another tab is shown. */
  row: HTMLElement | null
}

interface ResultFilter extends Omit<DropdownTabItem, 'hasPanel'>, DropdownPanelEntry {
  /** For a filter without a panel. */
  onTap?: () => void
}

interface ResultFiltersProps extends Pick<ResultTabProps, 'scroller' | 'row'> {
  controller: SelectedIndexController
  filters: ResultFilter[]
}

/** Leaves room for the filters above a list. */
export const filterRoom = <div className={styles.room} />

/**
 * The filters of a tab, each with its panel. While a panel is open, the page's header is scrolled away, so that all panels have the same
 * room. It returns when the panel closes, because its search field is needed if nothing was found.
 */
export function ResultFilters({ scroller, row, controller, filters }: ResultFiltersProps) {
  const isOpen = useSubject(controller.states, ({ isShown }) => isShown)
  useEffect(() => (isOpen ? hideHeader(scroller.current) : undefined), [isOpen, scroller])
  if (!row) return null
  return createPortal(
    <div className={styles.bar}>
      <DropdownTabBar
        controller={controller}
        items={filters.map(({ title, isActive, content }) => ({ title, isActive, hasPanel: content !== undefined }))}
        onTap={(index) => filters[index]?.onTap?.()}
      />
      <div className={styles.panel}>
        <DropdownPanel controller={controller} entries={filters} />
      </div>
    </div>,
    row,
  )
}
