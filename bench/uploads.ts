/*
 * Sends large photos from a signed-in phone page, first in a bare loop and then through the upload
 * queue, and compares times and browser memory. The files are written to disk and put into the
 * page's file input, and functions imported into the page do the sending. The steps build on each
 * other: chooser, files, taking in, strip, sending, and the album counts last.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { OrderStatus } from '../src/agreed/OrderStatus.ts'
import type { Figure } from './Figure.ts'
import { largePhotos } from './largePhotos.ts'
import { inApp } from './views.ts'
import { withPhone } from './withPhone.ts'

/** Photos for the comparison with a bare loop. After them, the memory is measured for the first time. */
const few = 10
const all = 40

/**
 * Writes the photos one at a time and returns their paths in index order, so that a position in
 * the list is also the number in the file name.
 */
async function writePhotos(folder: string, count: number): Promise<string[]> {
  const photo = await largePhotos()
  return Array.from({ length: count }, (_, index) => {
    const path = join(folder, `photo-${index}.jpg`)
    writeFileSync(path, photo(index))
    return path
  })
}

/** The upload queue with large photos. A memory leak would show after thirty of them. */
export function benchUploads(): Promise<Figure[]> {
  return withPhone('12000000201', async ({ page, server: { store }, folder, memory }) => {
    await inApp(page, 'sendPhotos.tsx', 'openChooser')
    // Fifty files, enough for the three stretches sent below: 0 to 10, 10 to 20 and 20 to 50.
    await page.setInputFiles('#photos', await writePhotos(folder, few + all))
    await inApp(page, 'sendPhotos.tsx', 'takeIn')

    const order = store.tables.orders.all().find(({ status }) => status === OrderStatus.toRefine)?.id
    await inApp(page, 'sendPhotos.tsx', 'showStrip')
    const send = (name: 'sendInLoop' | 'sendByQueue', from: number, to: number) =>
      inApp<number>(page, 'sendPhotos.tsx', name, { order, from, to })
    const loopTime = await send('sendInLoop', 0, few)
    // As many photos as the loop had, so the two times can be divided without a correction for the
    // count. They are other photos, so neither run sends what the other has sent.
    const queueTime = await send('sendByQueue', few, 2 * few)
    // By this reading the queue has sent ten photos, and by the next one forty, as thirty more
    // follow. The figure is the difference, which leaves out what the browser takes anyway.
    const early = memory()
    await send('sendByQueue', 2 * few, few + all)
    const late = memory()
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
  })
}
