import { setTimeout as wait } from 'node:timers/promises'
import type { Figure } from './Figure.ts'
import { largePhotos } from './largePhotos.ts'
import { inApp } from './views.ts'
import { withPhone } from './withPhone.ts'

const count = 60

/** Saving an album of large photos on the phone: neither the photos nor their archive may be held in memory. */
export function benchAlbums(): Promise<Figure[]> {
  return withPhone('12000000301', async ({ page, server, memory }) => {
    const photo = await largePhotos()
    server.pictures.makers.unshift((address) => {
      const [, number] = /^files\/large\/(\d+)\.jpg$/.exec(address) ?? []
      return number ? async () => photo(Number(number)) : undefined
    })
    const save = (from: number, to: number) => inApp<void>(page, 'saveAlbum.ts', 'saveAlbum', { from, to })
    // Warm-up: what loads with the first photos is not measured.
    await save(0, 2)
    const before = memory()
    let isSaving = true
    const watch = async () => {
      let most = before
      while (isSaving) {
        most = Math.max(most, memory())
        await wait(250)
      }
      return most
    }
    const most = watch()
    // The browser allows a second download only after another click.
    await page.mouse.click(1, 1)
    const archive = page.waitForEvent('download', { timeout: 300_000 })
    await save(2, 2 + count)
    await (await archive).path()
    isSaving = false
    const photos = ((await most) - before) / (photo(0).length / 2 ** 20)
    return [
      {
        name: `Memory while ${count} large photos are saved, against one of them`,
        value: photos,
        limit: 10,
        unit: '×',
      },
    ]
  })
}
