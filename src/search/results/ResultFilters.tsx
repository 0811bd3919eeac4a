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

/** What a tab of the result page gets. */
export interface ResultTabProps {
  word: string
  /** That of the whole page. */
  scroller: RefObject<HTMLElement | null>
  /** Stays at the top when the header has gone: the place for the tab's filters. None while another tab is on show. */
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

/** Keeps the filters' place free above a list. */
export const filterRoom = <div className={styles.room} />

/**
 * The filters of a tab, each with its panel. They always have the same room: the page's header goes first. It comes back with
 * the results, for who has found nothing needs its search field.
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
