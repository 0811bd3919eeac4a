import type { Page, Request } from 'playwright'
import { serverPaths } from '../server/serverPaths.ts'

/** The posters of the next start, fetched at some time after this one. */
export const laterRequest = '/main/start/'

const dataPaths = serverPaths.filter((path) => path !== '/files/')

const isForData = (request: Request) => {
  const { pathname } = new URL(request.url())
  return dataPaths.some((path) => pathname.startsWith(path)) && pathname !== laterRequest
}

/** How often a page asks the server for data while something happens. Pictures and parts of the app do not count. */
export async function requestsDuring(page: Page, run: () => Promise<unknown>): Promise<number> {
  let count = 0
  const hear = (request: Request) => {
    if (isForData(request)) count++
  }
  page.on('request', hear)
  await run()
  page.off('request', hear)
  return count
}
