/*
 * Produces three figures about photographers, from two separate runs. `sentShare` applies with
 * large photos through the app and compares the sizes that the server has stored with the size of
 * the originals. `longAlbumList` signs in, swaps the album reply for one with a thousand entries,
 * flings the list while counting its tiles, and then counts the album requests that a search
 * causes. `benchPhotographers` runs them one after the other and sets a limit for each figure.
 */
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Figure } from './Figure.ts'
import { largePhotos } from './largePhotos.ts'
import { signIn } from './signIn.ts'
import { inApp } from './views.ts'
import { withPhone } from './withPhone.ts'
import { withServer } from './withServer.ts'

const applied = 12
const albums = 1000

/** The share of an application's photos that is sent: the phone makes them smaller. */
const sentShare = () =>
  withPhone('12000000301', async ({ page, server, folder }) => {
    const photo = await largePhotos()
    // The photos are written to disk because the file chooser is given paths.
    const files = Array.from({ length: applied }, (_, index) => {
      const path = join(folder, `photo-${index}.jpg`)
      writeFileSync(path, photo(index))
      return path
    })
    await inApp(page, 'sendPhotos.tsx', 'openChooser')
    await page.setInputFiles('#photos', files)
    await inApp(page, 'sendPhotos.tsx', 'takeIn')
    await inApp(page, 'sendPhotos.tsx', 'sendApplication')
    const { pictures = [] } = server.store.tables.applications.get('100000301') ?? {}
    // Photos that failed to arrive would lower the sum and make the share look better than it is.
    if (pictures.length !== applied) throw new Error(`${pictures.length} photos have arrived`)
    // The first photo's length stands for all of them. If the stored sizes add up to 24 MB and
    // twelve originals to 240 MB, the result is 0.1, reported as 10 %.
    return pictures.reduce((sum, { size }) => sum + size, 0) / (applied * photo(0).length)
  })

/** The albums of many years: the tiles that stand in the page after a fling, and the requests of a search. */
const longAlbumList = () =>
  withServer(async (address, browser, server) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await signIn(page, address, server, '100000201')
    // The true reply serves as a pattern and must hold at least one album. With three in it, album
    // 4 copies the one at index 1, but gets its own order number and name. `has_more` is '0', as
    // the reply already holds the whole list.
    await page.route('**/orders/total_album/**', async (route) => {
      const { data } = await (await route.fetch()).json()
      const many = Array.from({ length: albums }, (_, index) => ({
        ...data[index % data.length],
        order_id: `${index}`,
        nickname: `客人${index}`,
      }))
      await route.fulfill({ json: { ret: '90', data: many, has_more: '0' } })
    })
    await page.goto(address)
    await page.getByRole('button', { name: '摄影计划' }).click()
    await page.getByRole('tab', { name: '云选片' }).click()
    await page.getByRole('button', { name: '精修相册管理' }).click()
    const tiles = page.getByRole('button', { name: /客人\d/ })
    await tiles.first().waitFor()
    await page.mouse.move(180, 500)
    let most = 0
    for (let turn = 0; turn < 20; turn++) {
      await page.mouse.wheel(0, 2000)
      // `count` does not wait for the list to settle, so the maximum also takes in moments in the
      // middle of the fling.
      most = Math.max(most, await tiles.count())
    }
    let requests = 0
    // Listening starts only now, so requests made while the list was opened and flung are left
    // out.
    page.on('request', (request) => {
      if (request.url().includes('/orders/total_album/')) requests++
    })
    // Albums 99 and 990 to 999 contain this text. Waiting for 990 keeps the count open until a
    // match is shown.
    await page.getByRole('searchbox').pressSequentially('客人99')
    await page.getByRole('button', { name: /客人990/ }).waitFor()
    return { most, requests }
  })

/** An application to become a photographer, and the albums of one after many years. */
export async function benchPhotographers(): Promise<Figure[]> {
  const share = await sentShare()
  const { most, requests } = await longAlbumList()
  return [
    { name: `Sent of an application with ${applied} photos of 20 MB`, value: share * 100, limit: 10, unit: '%' },
    { name: '1,000 albums, flung', value: most, limit: 45, unit: 'tiles in the page' },
    { name: 'A search in them', value: requests, limit: 0, unit: 'requests' },
  ]
}
