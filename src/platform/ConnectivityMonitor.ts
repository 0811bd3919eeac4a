import { Subject } from 'rxjs'

export type ConnectivityResult = 'wifi' | 'mobile' | 'none'

/** What Android's browsers tell about the connection; others only know whether there is one. */
interface NetworkInformation extends EventTarget {
  type?: string
}

const connection = () => (window.navigator as { connection?: NetworkInformation }).connection

function read(): ConnectivityResult {
  if (!window.navigator.onLine) return 'none'
  return connection()?.type === 'cellular' ? 'mobile' : 'wifi'
}

function update() {
  const result = read()
  if (result === ConnectivityMonitor.lastResult) return
  ConnectivityMonitor.lastResult = result
  ConnectivityMonitor.changes.next(result)
}

/** Watches the phone's connection as long as the app lives. */
export const ConnectivityMonitor = {
  /** Unset until `start`, which counts as online. */
  lastResult: undefined as ConnectivityResult | undefined,

  /** Each change after the start, also that from Wi-Fi to mobile data. */
  changes: new Subject<ConnectivityResult>(),

  start() {
    ConnectivityMonitor.lastResult = read()
    window.addEventListener('online', update)
    window.addEventListener('offline', update)
    connection()?.addEventListener('change', update)
  },
}
