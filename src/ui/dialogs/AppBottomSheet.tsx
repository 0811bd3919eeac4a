import type { ReactNode } from 'react'
import styles from './AppBottomSheet.module.css'
import { showOverlay } from './showOverlay'
import { useSheetDrag } from './useSheetDrag'

interface BottomSheetOptions {
  /** What a screen reader calls it. */
  label?: string
  /** Called once, however it was closed. */
  onClosed?: () => void
}

/**
 * Opens a sheet that is as tall as its content; what does not fit on the screen scrolls. A tap on anything but a button, a
 * link or a field closes it, a pull downwards too. Returns a function that closes it.
 */
export function showAppBottomSheet(view: (close: () => void) => ReactNode, options: BottomSheetOptions = {}) {
  const sheet = showOverlay((close) => <AppBottomSheet close={close}>{view(close)}</AppBottomSheet>, {
    ...options,
    closesOnTap: 'anywhere',
  })
  return sheet.close
}

/** Opens a sheet and resolves with the answer that its view gives, or with undefined when it is closed without one. */
export const askInSheet = <Answer,>(label: string, view: (answer: (given: Answer) => void) => ReactNode) =>
  new Promise<Answer | undefined>((resolve) => {
    const sheet = (close: () => void) =>
      view((given) => {
        resolve(given)
        close()
      })
    showAppBottomSheet(sheet, { label, onClosed: () => resolve(undefined) })
  })

function AppBottomSheet({ close, children }: { close: () => void; children: ReactNode }) {
  const ref = useSheetDrag(close)
  return (
    <div ref={ref} className={styles.sheet}>
      {children}
    </div>
  )
}
