import type { PushNotification } from './pushSdk'

/*
 * Shows notifications, and opens the app where one is tapped. It answers no requests and keeps nothing.
 */

interface AppWindow {
  readonly visibilityState: DocumentVisibilityState
  focus(): Promise<unknown>
  postMessage(message: unknown): void
}

interface WorkerEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}

/** What the types of pages lack. */
interface WorkerScope {
  readonly registration: ServiceWorkerRegistration
  readonly clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: true }): Promise<AppWindow[]>
    openWindow(address: string): Promise<AppWindow | null>
  }
  addEventListener(type: 'message', listener: (event: WorkerEvent & { data: PushNotification }) => void): void
  addEventListener(
    type: 'notificationclick',
    listener: (event: WorkerEvent & { notification: Notification }) => void,
  ): void
}

const scope = self as unknown as WorkerScope

/** The one used last comes first. */
const openWindows = () => scope.clients.matchAll({ type: 'window', includeUncontrolled: true })

async function show({ title, content, extras }: PushNotification) {
  // Who looks at the app needs none.
  if ((await openWindows()).some((window) => window.visibilityState === 'visible')) return
  await scope.registration.showNotification(title, { body: content, icon: '/icon-192.png', data: extras })
}

async function open(notification: Notification) {
  notification.close()
  const window = (await openWindows())[0] ?? (await scope.clients.openWindow('/'))
  window?.postMessage(notification.data)
  await window?.focus()
}

scope.addEventListener('message', (event) => event.waitUntil(show(event.data)))
scope.addEventListener('notificationclick', (event) => event.waitUntil(open(event.notification)))
