import { DownFill } from 'antd-mobile-icons'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { BehaviorSubject } from 'rxjs'
import { navigator } from '@/core/navigator'
import { useSubject } from '@/core/useSubject'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { rem } from '@/ui/rem'
import styles from './DropdownTabBar.module.css'

interface Selection {
  /** The tab whose panel is meant. */
  readonly index: number
  readonly isShown: boolean
}

/** What a `DropdownTabBar` and its `DropdownPanel` share. A page closes the panel itself when something has been chosen. */
export class SelectedIndexController {
  readonly states = new BehaviorSubject<Selection>({ index: 0, isShown: false })

  get state() {
    return this.states.value
  }

  show(index: number) {
    this.states.next({ index, isShown: true })
  }

  hide(index = this.state.index) {
    this.states.next({ index, isShown: false })
  }
}

export const useSelectedIndex = () => useState(() => new SelectedIndexController())[0]

const useSelection = (controller: SelectedIndexController) => useSubject(controller.states, (state) => state)

export interface DropdownTabItem {
  title: string
  /** A filter of this tab is set. */
  isActive?: boolean
  /** Without a panel a tap only calls `onTap`: for a sort order. */
  hasPanel?: boolean
}

interface DropdownTabBarProps {
  items: DropdownTabItem[]
  controller: SelectedIndexController
  onTap?: (index: number) => void
}

/** Filters above a list. Each tab opens its panel, and any tap on a tab closes the open one. */
export function DropdownTabBar({ items, controller, onTap }: DropdownTabBarProps) {
  const { index, isShown } = useSelection(controller)
  const tap = (place: number, hasPanel: boolean) => {
    closeKeyboard()
    // The controller's state, not the rendered one: a second tap may come before React has drawn the first.
    if (hasPanel && controller.state.isShown) controller.hide(place)
    else if (hasPanel) controller.show(place)
    onTap?.(place)
  }
  return (
    <div className={styles.bar}>
      {items.map(({ title, isActive = false, hasPanel = true }, place) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a tab is its place; its title names what was chosen
          key={place}
          type="button"
          data-active={isActive || undefined}
          aria-expanded={hasPanel ? isShown && place === index : undefined}
          onClick={() => tap(place, hasPanel)}
        >
          <span>{title}</span>
          {hasPanel && !isActive && <DownFill className={styles.arrow} />}
        </button>
      ))}
    </div>
  )
}

export interface DropdownPanelEntry {
  /** None for a tab without a panel. */
  content?: ReactNode
  /** In px of the design; never more than there is room. */
  height?: number
}

interface DropdownPanelProps {
  controller: SelectedIndexController
  /** In the order of the tabs. */
  entries: DropdownPanelEntry[]
}

/** Drops down over the list. Place it in the same positioned box as the list. */
export function DropdownPanel({ controller, entries }: DropdownPanelProps) {
  const { index, isShown } = useSelection(controller)
  /** The panel opened last: it stays visible while it closes. */
  const opened = useRef<number>(undefined)
  if (isShown) opened.current = index
  const { content, height = 0 } = entries[opened.current ?? -1] ?? {}
  const isOpen = isShown && Boolean(content)

  useEffect(() => {
    if (isOpen) return navigator.openLayer({ close: () => controller.hide() })
  }, [isOpen, controller])

  if (!content) return null
  const close = () => controller.hide()
  return (
    <div className={styles.panel} inert={!isOpen}>
      <button type="button" className={styles.scrim} aria-label="收起" onClick={close} onTouchMove={close} />
      <div className={styles.content} style={{ height: rem(height) }}>
        {content}
      </div>
    </div>
  )
}
