import type { Page, Request } from 'playwright'

/** How often a page asks the server for data while something happens. Files come by `fetch` and do not count. */
export async function requestsDuring(page: Page, run: () => Promise<unknown>): Promise<number> {
  let count = 0
  const hear = (request: Request) => {
    if (request.resourceType() === 'xhr') count++
  }
  page.on('request', hear)
  await run()
  page.off('request', hear)
  return count
}
