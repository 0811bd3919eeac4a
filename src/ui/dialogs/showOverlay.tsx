import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { navigator } from '@/core/navigator'
import { type FrameOptions, OverlayFrame } from './OverlayFrame'
import styles from './showOverlay.module.css'

export interface OverlayOptions extends FrameOptions {
  /** Whether Back leaves it open for the moment. It then calls nothing. */
  staysOnBack?: () => boolean
  /** Its page goes, and it goes too. True: it stays for the moment and lets taps through. */
  onPageGone?: () => boolean
  /** Called once, however it was closed: by its own buttons, by Back, or with its page. */
  onClosed?: () => void
}

export interface Overlay {
  /** Closes this one and nothing else. Once is enough, twice does no harm. */
  close: () => void
  /** Draws it anew. */
  update: (view: ReactNode) => void
}

/** The open overlays that take all taps, the uppermost last. */
let blocking: HTMLElement[] = []

/** Only the uppermost can be used; the app and the others lie still under it. */
function setBlocking(overlays: HTMLElement[]) {
  blocking = overlays
  document.getElementById('root')?.toggleAttribute('inert', blocking.length > 0)
  for (const overlay of blocking) overlay.inert = overlay !== blocking.at(-1)
}

/** Gives the focus back. Not to a field: that would bring the keyboard up again. */
function returnFocus(opener: Element | null) {
  if (opener instanceof HTMLElement && !opener.matches('input, textarea')) opener.focus({ preventScroll: true })
}

/**
 * Puts a view over the app until it is closed. All dialogs, sheets and popups stand on it.
 *
 * It belongs to the page on top and goes with it. While it leaves it has the attribute `data-leaving`: a style sheet that
 * wants a movement away gives a transition or an animation for it, and the view stays until that has ended.
 */
export function showOverlay(view: (close: () => void) => ReactNode, options: OverlayOptions = {}): Overlay {
  const { staysOnBack, onPageGone, onClosed, ...frame } = options
  const opener = document.activeElement
  const element = document.createElement('div')
  element.className = styles.overlay ?? ''
  document.body.append(element)
  const root = createRoot(element)
  let isOpen = true

  /** From now on the app below can be used. */
  const letThrough = () => {
    if (!blocking.includes(element)) return
    element.setAttribute('data-passive', '')
    leaveHistory()
    setBlocking(blocking.filter((other) => other !== element))
    returnFocus(opener)
  }

  const close = async () => {
    if (!isOpen) return
    isOpen = false
    letThrough()
    element.inert = true
    element.setAttribute('data-leaving', '')
    onClosed?.()
    await Promise.allSettled(endingAnimations(element).map((animation) => animation.finished))
    root.unmount()
    element.remove()
  }

  const draw = (content: ReactNode) => {
    const onEscape = () => staysOnBack?.() || close()
    root.render(<OverlayFrame {...{ ...frame, close, onEscape }}>{content}</OverlayFrame>)
  }

  const leaveHistory = navigator.openLayer({
    close,
    staysOnBack,
    onPageGone: () => (onPageGone?.() ? letThrough() : close()),
  })
  setBlocking([...blocking, element])
  draw(view(close))
  return { close, update: (next) => isOpen && draw(next) }
}

/** A spinner turns for ever: nothing waits for it. */
const endingAnimations = (element: HTMLElement) =>
  element
    .getAnimations({ subtree: true })
    .filter(({ effect }) => Number.isFinite(Number(effect?.getComputedTiming().endTime)))
