import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { navigator } from '@/core/navigator'
import { type FrameOptions, OverlayFrame } from './OverlayFrame'
import styles from './showOverlay.module.css'

export interface OverlayOptions extends FrameOptions {
  /** Whether Back leaves it open for now. `onClosed` is then not called. */
  staysOnBack?: () => boolean
  /** Called when its page closes, which closes the overlay, too. Return true to keep it for a while: it then lets taps through. */
  onPageGone?: () => boolean
  /** Called once, however it was closed: by its own buttons, by Back, or with its page. */
  onClosed?: () => void
}

export interface Overlay {
  /** Closes this overlay only. Further calls do nothing. */
  close: () => void
  /** Draws it anew. */
  update: (view: ReactNode) => void
}

/** The open overlays that take all taps, the uppermost last. */
let blocking: HTMLElement[] = []

/** Only the uppermost can be used: the app and the other overlays are `inert`. */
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
 * Puts a view over the app until it is closed. All dialogs, sheets and popups are built on it.
 *
 * It belongs to the page on top, and closes with it. While it closes, it has the attribute `data-leaving`: a style sheet can give it
 * a transition or an animation for that, and the view stays until those have ended.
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

/** Animations that come to an end. A spinner's never does, so closing must not wait for it. */
const endingAnimations = (element: HTMLElement) =>
  element
    .getAnimations({ subtree: true })
    .filter(({ effect }) => Number.isFinite(Number(effect?.getComputedTiming().endTime)))
