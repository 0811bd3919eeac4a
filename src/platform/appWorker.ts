import type { PushNotification } from './pushSdk'

/*
 * The app's worker: it lives beside the pages, and also without them. It shows notifications and opens the app where one
 * is tapped, and it lets the app start without a network.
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

/** What the types of pages lack. */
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

/** The one used last comes first. */
const openWindows = () => scope.clients.matchAll({ type: 'window', includeUncontrolled: true })

async function show({ title, content, extras }: PushNotification) {
  // Who looks at the app needs none, but for what only a notification tells.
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
 * Built files bear their content in their names, so the browser keeps them by itself. For the start page and the pictures
 * of the app it has to ask each time: where nobody answers, the copy of the last time will do.
 */
const isAskedForAnew = ({ pathname }: URL) => pathname === '/' || pathname.startsWith('/assets/')
const isBuilt = ({ pathname }: URL) => pathname.startsWith('/bundle/')

/** So long may the network take where there is a copy: on a bad line the app would not start for minutes. */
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

/** The copies may fail, as on a full phone: whoever has a network gets the app all the same. */
function answer(event: FetchEvent, path: string): Promise<Response> {
  const fresh = fetchAnew(event, path)
  // Also when the copy was faster: it is renewed for the next time.
  event.waitUntil(fresh.catch(() => {}))
  const copy = async () => (await caches.match(path).catch(() => undefined)) ?? fresh
  const late = new Promise((resolve) => setTimeout(resolve, patience))
  return Promise.race([fresh.catch(copy), late.then(copy)])
}

// At once: what the first start still shows is needed at the second, too.
scope.addEventListener('activate', (event) => event.waitUntil(scope.clients.claim()))
scope.addEventListener('fetch', (event) => {
  const address = new URL(event.request.url)
  if (address.origin !== self.location.origin) return
  if (isAskedForAnew(address)) event.respondWith(answer(event, address.pathname))
  // What a worker leaves alone, WebKit fetches from the network each time, past all that it keeps.
  else if (isBuilt(address)) event.respondWith(fetch(event.request))
})
