import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { outside } from './outside'
import { appWorkers, startAppWorker } from './startAppWorker'

/** A notification, as the service sends it and the worker shows it. */
export interface PushNotification {
  title: string
  content: string
  /** Data about its subject. The app gets it back unchanged when the user taps the notification. */
  extras: unknown
}

const idKey = 'PUSH_REGISTER_ID'
let registerId: string | undefined
/** Set while notifications are shown. */
let worker: ServiceWorkerRegistration | undefined
let hangUp = () => {}

const newId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join('')

function storedId(): string {
  try {
    const id = localStorage.getItem(idKey) ?? newId()
    localStorage.setItem(idKey, id)
    return id
  } catch {
    return newId()
  }
}

async function hasPermission(mayAsk: boolean) {
  if (!appWorkers || !('Notification' in window)) return false
  if (Notification.permission === 'default' && mayAsk) return (await Notification.requestPermission()) === 'granted'
  return Notification.permission === 'granted'
}

/**
 * The push service. A real one reaches a phone whose app is closed. Here the server stands in for it, and reaches only open
 * pages, visible or not. Other notifications wait on the server.
 */
export const pushSdk = {
  /** The `extras` of a notification that the user has tapped. They stay until the app handles them: the tap may have started it. */
  opened: new BehaviorSubject<unknown>(undefined),

  /** Whether to show a notification: the user may have muted its sender. Set by `src/im/chatSession.ts`. */
  isWanted: async (_extras: unknown) => true,

  /** This device's id at the push service. A secret: it is enough to receive the device's notifications. */
  registerId(): string {
    registerId ??= storedId()
    return registerId
  },

  /**
   * The device gets a new id when it is next needed. A server that has not heard of a logout goes on sending the account's notifications
   * to the old id, and the next user must not read them.
   */
  forgetId() {
    registerId = undefined
    try {
      localStorage.removeItem(idKey)
    } catch {
      // Nothing may be stored here, so nothing was.
    }
  },

  /** Which notifications to groups of users this device receives. */
  async setTags(tags: readonly string[]) {
    try {
      await outside.ask('push/tags/', { register_id: pushSdk.registerId(), tags })
    } catch (error) {
      AppLogger.warning(error, 'pushSdk.setTags')
    }
  },

  async clearAllNotifications() {
    const registration = await appWorkers?.getRegistration()
    for (const notification of (await registration?.getNotifications()) ?? []) notification.close()
  },

  /** Stops showing notifications. */
  stop() {
    worker = undefined
    hangUp()
    pushSdk.opened.next(undefined)
  },
}

// Registered at import: a service worker that has opened the app sends its message before the first page is drawn.
appWorkers?.addEventListener('message', ({ data }) => pushSdk.opened.next(data))

async function show(data: string) {
  try {
    const notification: PushNotification = JSON.parse(data)
    if (await pushSdk.isWanted(notification.extras)) worker?.active?.postMessage(notification)
  } catch (error) {
    AppLogger.warning(error, 'pushSdk')
  }
}

/**
 * The newest window listens; the others wait until it closes. A browser opens six connections to a server, and each stream
 * keeps one of them: with six windows nothing would load any more.
 */
async function listen(steal = true) {
  let leave = () => {}
  const stay = () =>
    new Promise<void>((resolve) => {
      if (!worker) return resolve()
      const stream = new EventSource(outside.address(`push/?register_id=${pushSdk.registerId()}`))
      stream.onmessage = ({ data }) => show(data)
      leave = () => {
        stream.close()
        resolve()
      }
      hangUp = leave
    })
  try {
    await window.navigator.locks.request('push', { steal }, stay)
  } catch {
    leave()
    listen(false)
  }
}

/** Starts showing notifications, if the user permits it. Pass `mayAsk` only right after a tap: else browsers refuse the question. */
export async function setUpPush({ mayAsk = false } = {}) {
  if (worker || !(await hasPermission(mayAsk))) return
  worker = await startAppWorker()
  if (worker) listen()
}
