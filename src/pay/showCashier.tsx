/*
 * Opens a cashier page in an iframe and turns its messages into one promise. `CashierFrame`
 * filters the messages and watches the time, while `showCashier` decides how things end. A reply
 * resolves the promise, leaving without one resolves it with undefined, and a page that stays
 * silent rejects it.
 */
import { useEffect, useRef, useState } from 'react'
import { outside } from '@/platform/outside'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { showOverlay } from '@/ui/dialogs/showOverlay'
import styles from './showCashier.module.css'

/** Messages from the cashier's page. `isBusy`: a payment may be under way, so the page cannot be closed. */
interface CashierMessage {
  isReady?: boolean
  isBusy?: boolean
  reply?: unknown
}

/** Timeouts: a page that has sent no message by then counts as failed, because an iframe reports no errors. */
const patience = 15_000
const patienceOnceLoaded = 1000

/** See `outside.showCashier`. */
export const showCashier = (path: string, params: Record<string, string>) =>
  new Promise<unknown>((resolve, reject) => {
    let isBusy = false
    // What to do once the overlay has closed. It starts as the case where the user leaves.
    let end = () => resolve(undefined)
    showOverlay(
      (close) => {
        // `end` has to be replaced before `close()`, because `onClosed` runs whatever is stored by
        // then.
        const endBy = (ending: () => void) => {
          end = ending
          close()
        }
        const hear = (message: CashierMessage) => {
          // Set once and not reset: from then on, going back does not close the overlay.
          if (message.isBusy) isBusy = true
          if (message.reply) endBy(() => resolve(message.reply))
        }
        const address = `${outside.address(path)}?${new URLSearchParams(params)}`
        const fail = () => endBy(() => reject(new Error(`${path} does not come up`)))
        return <CashierFrame address={address} onMessage={hear} onMissing={fail} onBack={close} />
      },
      { label: '收银台', scrim: 'none', staysOnBack: () => isBusy, onClosed: () => end() },
    )
  })

interface CashierFrameProps {
  address: string
  onMessage: (message: CashierMessage) => void
  onMissing: () => void
  onBack: () => void
}

function CashierFrame({ address, onMessage, onMissing, onBack }: CashierFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [isReady, setReady] = useState(false)
  const [limit, setLimit] = useState(patience)

  useEffect(() => {
    // The address may be relative, so it is resolved against the current page to get an origin.
    const { origin } = new URL(address, window.location.href)
    const hear = (event: MessageEvent<CashierMessage>) => {
      // The source rules out other windows, and the origin rules out a frame that has moved to
      // another site.
      if (event.source !== frame.current?.contentWindow || event.origin !== origin) return
      if (event.data.isReady) setReady(true)
      onMessage(event.data)
    }
    window.addEventListener('message', hear)
    return () => window.removeEventListener('message', hear)
  }, [address, onMessage])

  // A new `limit` clears the old timer and starts afresh: a page that loads after 3 seconds has
  // until second 4 to report, not until second 15. Once ready, no timer runs.
  useEffect(() => {
    if (isReady) return
    const timer = setTimeout(onMissing, limit)
    return () => clearTimeout(timer)
  }, [isReady, limit, onMissing])

  return (
    <div className={styles.cashier}>
      {!isReady && (
        <div className={styles.waiting}>
          <CommonAppBar flat onBack={onBack} />
          <SmallSpinner />
        </div>
      )}
      <iframe
        ref={frame}
        src={address}
        title="收银台"
        className={styles.frame}
        hidden={!isReady}
        onLoad={() => setLimit(patienceOnceLoaded)}
      />
    </div>
  )
}
