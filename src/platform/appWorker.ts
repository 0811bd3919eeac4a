import type { PushNotification } from './pushSdk'

/*
 * The app's service worker, which also runs when no page is open. It shows notifications, opens the app when the user taps
 * one, and lets the app start offline.
 */

interface AppWindow {
  readonly visibilityState: DocumentVisibilityState
  focus(): Promise<unknown>
  postMessage(message: unknown): void
}

interface WorkerEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}

interface FetchEvent extends WorkerEvent {
  readonly request: Request
  respondWith(response: Promise<Response>): void
}

/** The global scope of a service worker, which the types of pages lack. */
interface WorkerScope {
  readonly registration: ServiceWorkerRegistration
  readonly clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: true }): Promise<AppWindow[]>
    openWindow(address: string): Promise<AppWindow | null>
    /** Takes over the windows that were open before the worker. */
    claim(): Promise<void>
  }
  addEventListener(type: 'activate', listener: (event: WorkerEvent) => void): void
  addEventListener(type: 'fetch', listener: (event: FetchEvent) => void): void
  addEventListener(type: 'message', listener: (event: WorkerEvent & { data: PushNotification }) => void): void
  addEventListener(
    type: 'notificationclick',
    listener: (event: WorkerEvent & { notification: Notification }) => void,
  ): void
}

const scope = self as unknown as WorkerScope

/** The window that was used last comes first. */
const openWindows = () => scope.clients.matchAll({ type: 'window', includeUncontrolled: true })

async function show({ title, content, extras }: PushNotification) {
  // A user who is looking at the app needs no notification, except those to all users, which appear nowhere else.
  const isForAll = Object(extras).for_all === '1'
  if (!isForAll && (await openWindows()).some((window) => window.visibilityState === 'visible')) return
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

/*
 * Built files have a hash of their content in their names, so the browser's own cache keeps them. The start page and the
 * pictures of the app are fetched each time. Offline, the copy of the last time is used.
 */
const isAskedForAnew = ({ pathname }: URL) => pathname === '/' || pathname.startsWith('/assets/')
const isBuilt = ({ pathname }: URL) => pathname.startsWith('/bundle/')

/** Milliseconds after which a copy is used if the network has not answered: else a bad connection could delay the start for minutes. */
const patience = 3000

async function keep(path: string, response: Response) {
  const kept = await caches.open('app')
  await kept.put(path, response)
}

async function fetchAnew(event: FetchEvent, path: string): Promise<Response> {
  const response = await fetch(event.request)
  if (response.status === 200) event.waitUntil(keep(path, response.clone()))
  return response
}

/** Network first, then the cached copy. If the cache fails, as on a full disk, the network's answer is still used. */
function answer(event: FetchEvent, path: string): Promise<Response> {
  const fresh = fetchAnew(event, path)
  // Even if the copy was faster, the request goes on, and renews the copy for the next start.
  event.waitUntil(fresh.catch(() => {}))
  const copy = async () => (await caches.match(path).catch(() => undefined)) ?? fresh
  const late = new Promise((resolve) => setTimeout(resolve, patience))
  return Promise.race([fresh.catch(copy), late.then(copy)])
}

/** After a reload, WebKit asks the server for style sheets that it has in its cache. Offline that fails, and the copy is used. */
const fetchBuilt = (request: Request) => fetch(request).catch(() => fetch(request, { cache: 'force-cache' }))

// Takes control of open pages at once, so that pictures which the first start still loads are cached for the second one.
scope.addEventListener('activate', (event) => event.waitUntil(scope.clients.claim()))
scope.addEventListener('fetch', (event) => {
  const address = new URL(event.request.url)
  if (address.origin !== self.location.origin) return
  if (isAskedForAnew(address)) event.respondWith(answer(event, address.pathname))
  // For requests that a service worker does not answer, WebKit ignores its own cache and uses the network each time.
  else if (isBuilt(address)) event.respondWith(fetchBuilt(event.request))
})
