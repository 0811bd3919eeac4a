import { useSyncExternalStore } from 'react'
import { PreferencesStore } from '@/storage/PreferencesStore'

const designWidth = 375
/** As in theme.css: a larger window shows the app as a frame in its middle. */
const widestFrame = 430

const cssLength = (name: string) =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0

/**
 * Sizes for code that needs numbers; a style sheet writes px. All are in real pixels and follow the window, so ask when you
 * need one and do not keep it. A view that draws from them redraws with `useScreenMetrics`.
 */
export const ScreenMetrics = {
  /** The frame's width. */
  get screenWidth() {
    return Math.min(window.innerWidth, widestFrame)
  },
  get screenHeight() {
    return window.innerHeight
  },
  /** In pixels of the display. */
  get physicalWidth() {
    return ScreenMetrics.screenWidth * window.devicePixelRatio
  },

  /** A size of the design on this screen: widths, heights and fonts alike. */
  width: (size: number) => (size * ScreenMetrics.screenWidth) / designWidth,

  /** The height that the phone's status bar or notch covers. */
  get topInset() {
    return cssLength('--safe-top')
  },
  get topBarHeight() {
    return 56 + ScreenMetrics.topInset
  },
  /** The highest soft keyboard seen so far. */
  get keyboardHeight() {
    return PreferencesStore.getKeyboardHeight()
  },
}

function subscribe(listener: () => void) {
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}

/** Draws the view again when the window changes its size. */
export function useScreenMetrics() {
  useSyncExternalStore(subscribe, () => `${window.innerWidth} × ${window.innerHeight}`)
  return ScreenMetrics
}
