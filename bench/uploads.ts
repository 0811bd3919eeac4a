import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import sharp from 'sharp'
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import { browserMemory } from './browserMemory.ts'
import type { Figure } from './Figure.ts'
import { inApp } from './views.ts'
import { withPages } from './withPages.ts'

const photographer = { username: '12000000201', status: '0', password: 'Quovix2026' }

/** So many are compared with a bare loop; then the memory is looked at for the first time. */
const few = 10
const all = 40

/** Photos of 24 megapixels and 20 MB, each a little different. */
async function writePhotos(folder: string, count: number): Promise<string[]> {
  const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const
  const photo = await sharp({ create: { width: 6000, height: 4000, channels: 3, background: 'black', noise } })
    .jpeg({ quality: 95 })
    .toBuffer()
  // The first values of the table by which the decoder multiplies.
  const table = photo.indexOf(Buffer.from([0xff, 0xdb])) + 6
  return Array.from({ length: count }, (_, index) => {
    const path = join(folder, `photo-${index}.jpg`)
    photo[table + (index % 8)] = 10 + index
    writeFileSync(path, photo)
    return path
  })
}

/**
 * The queue with large photos, in a browser with a profile of its own: private windows keep files in memory. Whatever stays
 * of each photo would show after thirty of them.
 */
export function benchUploads(): Promise<Figure[]> {
  return withPages(async (address, _browser, { store }) => {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-photos-'))
    const profile = join(folder, 'profile')
    const browser = await chromium.launchPersistentContext(profile, {
      executablePath: chromiumPath(),
      args: chromiumArguments,
      viewport: { width: 375, height: 812 },
    })
    try {
      const page = browser.pages()[0] as Page
      await page.goto(address)
      await page.getByRole('button', { name: '随便逛逛' }).waitFor()
      // Behind the app's back: it has no chats to load.
      await browser.request.post(`${address}usr/login/`, { data: photographer })
      await inApp(page, 'sendPhotos.tsx', 'openChooser')
      await page.setInputFiles('#photos', await writePhotos(folder, few + all))
      await inApp(page, 'sendPhotos.tsx', 'takeIn')

      const order = store.tables.orders.all().find(({ status }) => status === '10')?.id
      await inApp(page, 'sendPhotos.tsx', 'showStrip')
      const send = (name: 'sendInLoop' | 'sendByQueue', from: number, to: number) =>
        inApp<number>(page, 'sendPhotos.tsx', name, { order, from, to })
      const loopTime = await send('sendInLoop', 0, few)
      const queueTime = await send('sendByQueue', few, 2 * few)
      const early = browserMemory(profile)
      await send('sendByQueue', 2 * few, few + all)
      const late = browserMemory(profile)
      const decoded = await inApp<number>(page, 'longAlbum.ts', 'decodedAgain')
      const tiles = await inApp<number>(page, 'longAlbum.ts', 'shownTiles')
      return [
        {
          name: `Memory after ${all} photos of 20 MB, over that after ${few}`,
          value: late - early,
          limit: 50,
          unit: 'MB',
        },
        {
          name: 'The upload queue with its strip, against a bare loop',
          value: queueTime / loopTime,
          limit: 1.1,
          unit: '×',
        },
        { name: 'Photos seen before, decoded again', value: decoded, limit: 0, unit: 'photos' },
        { name: 'Album of 5,000 pictures, flung', value: tiles, limit: 60, unit: 'tiles in the page' },
      ]
    } finally {
      await browser.close()
      rmSync(folder, { recursive: true })
    }
  })
}
