/*
 * Finds how many megabytes the page loads when it draws a poster from a large photo. The server is
 * given the photo under a fixed address, and the size is read from the body of the first response
 * for it.
 */
import type { Figure } from './Figure.ts'
import { largePhotos } from './largePhotos.ts'
import { inApp } from './views.ts'
import { withPages } from './withPages.ts'

const address = 'files/large/0.jpg'

/** What the poster of a large photo loads, on a phone with a high resolution. */
export function benchPosters(): Promise<Figure[]> {
  return withPages(async (pages, browser, server) => {
    const photo = await largePhotos()
    // Placed first, this maker is asked before the others. For other addresses it returns
    // undefined.
    server.pictures.makers.unshift((wanted) => (wanted === address ? async () => photo(0) : undefined))
    const page = await browser.newPage({ viewport: { width: 430, height: 932 }, deviceScaleFactor: 3 })
    await page.goto(pages)
    // Waiting begins before the drawing, or a quick response could be missed.
    const loaded = page.waitForResponse((response) => response.url().includes(address))
    await inApp(page, 'drawPoster.ts', 'drawPoster', address)
    const { length } = await (await loaded).body()
    return [{ name: 'Loaded for the poster of a photo of 20 MB', value: length / 1e6, limit: 1, unit: 'MB' }]
  })
}
