import type { Page, Request } from 'playwright'

/** The posters of the next start, fetched at some time after this one. */
export const laterRequest = '/main/start/'

/** How often a page asks the server for data while something happens. Files come by `fetch` and do not count. */
export async function requestsDuring(page: Page, run: () => Promise<unknown>): Promise<number> {
  let count = 0
  const hear = (request: Request) => {
    if (request.resourceType() === 'xhr' && !request.url().includes(laterRequest)) count++
  }
  page.on('request', hear)
  await run()
  page.off('request', hear)
  return count
}
