import { Subject } from 'rxjs'

/** The app goes out of sight, and comes back. */
export const appLifecycle = new Subject<'paused' | 'resumed'>()

globalThis.document?.addEventListener('visibilitychange', () => {
  appLifecycle.next(document.hidden ? 'paused' : 'resumed')
})
