/** Missing over plain http. */
export const appWorkers = globalThis.navigator?.serviceWorker as ServiceWorkerContainer | undefined

/** Resolves when the service worker is ready, or with undefined where the browser has none. */
export async function startAppWorker(): Promise<ServiceWorkerRegistration | undefined> {
  await appWorkers?.register('/appWorker.js')
  return appWorkers?.ready
}

/** False over http, and over https with an invalid certificate, whose warning the user has dismissed: no service worker runs there. */
export const canNotify = () =>
  startAppWorker().then(
    (worker) => worker !== undefined,
    ({ name }) => name !== 'SecurityError',
  )

/** Caches the start page and the pictures that the very first start has loaded before the service worker ran. */
export async function prepareOfflineStart() {
  if (!(await startAppWorker()) || (await caches.match('/'))) return
  const loaded = performance.getEntriesByType('resource').map(({ name }) => new URL(name))
  const pictures = loaded.filter(({ pathname }) => pathname.startsWith('/assets/')).map(({ pathname }) => pathname)
  await (await caches.open('app')).addAll(['/', ...new Set(pictures)])
}
