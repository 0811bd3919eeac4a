/*
 * Publishes a series with generated photos in the app and counts the data requests this takes,
 * then compares the time of typing with four packages and with one. The counting happens out here,
 * from the page's request events, while publishing and typing run inside the page.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { serverPaths } from '../server/serverPaths.ts'
import type { Figure } from './Figure.ts'
import { laterRequest } from './requestsDuring.ts'
import { inApp } from './views.ts'
import { withPhone } from './withPhone.ts'

const photos = 12
/** Pictures and the map's tiles. */
const notCounted = ['/files/', '/outside/']

/** The requests of a new series, and the time that a typed character takes. */
export function benchWriteSeries(): Promise<Figure[]> {
  return withPhone('12000000201', async ({ page, folder }) => {
    const files = Array.from({ length: photos }, (_, index) => join(folder, `photo-${index}.jpg`))
    for (const [index, path] of files.entries()) {
      // Steps of 30 degrees give twelve hues from 0 to 330, so no two pictures are the same.
      const background = `hsl(${index * 30}, 50%, 60%)`
      const picture = sharp({ create: { width: 1200, height: 900, channels: 3, background } })
      writeFileSync(path, await picture.jpeg().toBuffer())
    }
    await inApp(page, 'sendPhotos.tsx', 'openChooser')
    await page.setInputFiles('#photos', files)

    await inApp(page, 'writeSeries.ts', 'signIn', '100000201')

    let requests = 0
    // Attached after the sign-in, so that requests sent before are not counted.
    page.on('request', (request) => {
      const { pathname } = new URL(request.url())
      // A request counts if it begins with a server path outside `notCounted`. Scripts and styles
      // of the app match none of them and drop out.
      const isData = serverPaths.some((path) => pathname.startsWith(path) && !notCounted.includes(path))
      if (isData && pathname !== laterRequest) requests++
    })
    await inApp(page, 'writeSeries.ts', 'publishSeries')
    // Kept now, because the listener stays on and typing may add to the counter.
    const needed = requests
    // A first run whose result is dropped, so that loading the code and warming up do not burden
    // the single package and flatter the ratio.
    await inApp(page, 'writeSeries.ts', 'typeInPackages', 1)
    const single = await inApp<number>(page, 'writeSeries.ts', 'typeInPackages', 1)
    const fourth = await inApp<number>(page, 'writeSeries.ts', 'typeInPackages', 4)
    return [
      { name: `A new series with ${photos} photos`, value: needed, limit: photos + 2, unit: 'requests' },
      { name: 'A letter in the fourth package, against a single one', value: fourth / single, limit: 1.5, unit: '×' },
    ]
  })
}
