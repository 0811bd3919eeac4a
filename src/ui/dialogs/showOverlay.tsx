import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { navigator } from '@/core/navigator'
import styles from './showOverlay.module.css'

export interface OverlayOptions {
  /** Whether Back leaves it open for the moment. It then calls nothing. */
  staysOnBack?: () => boolean
  /** Called once, however it was closed: by its own buttons, by Back, or with its page. */
  onClosed?: () => void
  /** Lets taps through, asks for no Back and outlives the page: for notices that go by themselves. */
  isPassive?: boolean
}

export interface Overlay {
  /** Closes this one and nothing else. Once is enough, twice does no harm. */
  close: () => void
  /** Draws it anew. */
  update: (view: ReactNode) => void
}

/** Views over the app that take all taps. */
let blocking = 0

function block(change: 1 | -1) {
  blocking += change
  document.getElementById('root')?.toggleAttribute('inert', blocking > 0)
}

/**
 * Puts a view over the app until it is closed. All dialogs, sheets and popups stand on it.
 *
 * It belongs to the page on top and goes with it. While it leaves it has the attribute `data-leaving`: a style sheet that
 * wants a movement away plays an animation for it, and the view stays until that has ended.
 */
export function showOverlay(view: (close: () => void) => ReactNode, options: OverlayOptions = {}): Overlay {
  const { staysOnBack, onClosed, isPassive = false } = options
  const element = document.createElement('div')
  element.className = styles.overlay ?? ''
  element.toggleAttribute('data-passive', isPassive)
  document.body.append(element)
  const root = createRoot(element)
  let isOpen = true
  let leaveHistory = () => {}

  const close = async () => {
    if (!isOpen) return
    isOpen = false
    leaveHistory()
    if (!isPassive) block(-1)
    element.setAttribute('data-leaving', '')
    onClosed?.()
    await Promise.allSettled(element.getAnimations({ subtree: true }).map((animation) => animation.finished))
    root.unmount()
    element.remove()
  }

  if (!isPassive) {
    block(1)
    leaveHistory = navigator.openLayer({ close, staysOnBack })
  }
  root.render(view(close))
  return { close, update: (next) => root.render(next) }
}
