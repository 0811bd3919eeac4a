/** Missing over plain http. */
export const appWorkers = globalThis.navigator?.serviceWorker as ServiceWorkerContainer | undefined

/** Resolves when the worker beside the pages is ready; with nothing where there can be none. */
export async function startAppWorker(): Promise<ServiceWorkerRegistration | undefined> {
  await appWorkers?.register('/appWorker.js')
  return appWorkers?.ready
}

/** False by http, and by https for whoever has only passed over the browser's warning: such an address gets no worker. */
export const canNotify = () =>
  startAppWorker().then(
    (worker) => worker !== undefined,
    ({ name }) => name !== 'SecurityError',
  )

/** Lets the app start without a network. The very first start has loaded its files before there was a worker. */
export async function prepareOfflineStart() {
  if (!(await startAppWorker()) || (await caches.match('/'))) return
  const loaded = performance.getEntriesByType('resource').map(({ name }) => new URL(name))
  const pictures = loaded.filter(({ pathname }) => pathname.startsWith('/assets/')).map(({ pathname }) => pathname)
  await (await caches.open('app')).addAll(['/', ...new Set(pictures)])
}
