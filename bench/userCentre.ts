import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright'
import type { Figure } from './Figure.ts'
import { largePhotos } from './largePhotos.ts'
import { requestsDuring } from './requestsDuring.ts'
import { signIn } from './signIn.ts'
import { inApp } from './views.ts'
import { withPhone } from './withPhone.ts'
import { withServer } from './withServer.ts'

/** With more fans than anybody else in the demo data. */
const star = '100000202'

/** Enough to measure: further ones load in the same way. */
const mostFans = 1000

/** Scrolls a list of users to its end. They are shown by user name, because nicknames are not unique. */
async function meetAll(page: Page) {
  // Counts users, not rows: pages of the list overlap, so the same user may come twice.
  const fans = new Set<string>()
  await page.route('**/usr/my_fans/**', async (route) => {
    const { ret, data } = await (await route.fetch()).json()
    const people = data.flatMap((person: { username: string }) => {
      if (fans.size < mostFans) fans.add(person.username)
      return fans.has(person.username) ? [{ ...person, nickname: person.username }] : []
    })
    await route.fulfill({ json: { ret, data: people } })
  })
  await page.getByRole('button', { name: /粉丝$/ }).click()
  await page
    .getByRole('button', { name: /^1\d{8}$/ })
    .first()
    .waitFor()
  return page.evaluate(async () => {
    const met = new Set<string>()
    let most = 0
    let twice = 0
    let quietFrames = 0
    for (;;) {
      const rows = [...document.querySelectorAll('button[aria-labelledby]')].flatMap((row) => {
        const name = document.getElementById(row.getAttribute('aria-labelledby') ?? '')?.textContent ?? ''
        return /^1\d{8}$/.test(name) ? { row, name } : []
      })
      const names = rows.map(({ name }) => name)
      most = Math.max(most, names.length)
      twice += names.length - new Set(names).size
      const before = met.size
      for (const name of names) met.add(name)
      quietFrames = met.size > before ? 0 : quietFrames + 1
      // The last page may have come before its last rows are drawn.
      const isOver = quietFrames > 10 && document.body.textContent?.includes('我是有底线的')
      if (isOver) return { met: met.size, most, twice }
      // On from the last row, so that none is skipped.
      rows.at(-1)?.row.scrollIntoView()
      await new Promise(requestAnimationFrame)
    }
  })
}

/** Opens a user's page by a shared link, and then that of a fan. */
const visitStar = () =>
  withServer(async (address, browser, server) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 }, hasTouch: true, isMobile: true })
    await signIn(page, address, server, '100000301')
    await page.goto(`${address}/?t=51&c=${star}&u=100000301`)
    const fans = page.getByRole('button', { name: /粉丝$/ })
    await fans.waitFor()
    if (Number.parseInt((await fans.textContent()) ?? '', 10) < mostFans) throw new Error('The user has too few fans')
    const { met, most, twice } = await meetAll(page)
    // Measured at a second page, because the first one also loads what the start needs.
    const asked = await requestsDuring(page, async () => {
      await Promise.all([
        page.waitForResponse(/\/usr\/(my_story|works_show)\//),
        page
          .getByRole('button', { name: /^1\d{8}$/ })
          .last()
          .click(),
      ])
      await page.getByRole('tab', { name: '赞过' }).last().waitFor()
      // Time for further requests.
      await page.waitForTimeout(500)
    })
    return { most, wrong: Math.abs(mostFans - met) + twice, asked }
  })

/** The share of a photo that is sent when it becomes an avatar: the phone makes it smaller. */
const sentShare = () =>
  withPhone('12000000301', async ({ page, server, folder }) => {
    const photo = (await largePhotos())(0)
    const path = join(folder, 'face.jpg')
    writeFileSync(path, photo)
    await inApp(page, 'sendPhotos.tsx', 'openChooser')
    await page.setInputFiles('#photos', path)
    await inApp(page, 'sendPhotos.tsx', 'takeIn')
    await inApp(page, 'sendPhotos.tsx', 'sendFace')
    const [face] = server.relations.looseUploadsOf('100000301')
    if (!face) throw new Error('The avatar has not arrived')
    return face.size / photo.length
  })

/** Users' pages and their lists of fans, and a new avatar. */
export async function benchUserCentre(): Promise<Figure[]> {
  const { most, wrong, asked } = await visitStar()
  return [
    { name: 'Rows in the page of 1,000 fans, scrolled to the end', value: most, limit: 40, unit: '' },
    { name: 'Fans that were missing or came twice', value: wrong, limit: 0, unit: '' },
    { name: "Requests until another's page has its first list", value: asked, limit: 2, unit: '' },
    { name: 'Sent of a photo of 20 MB as a face', value: (await sentShare()) * 100, limit: 10, unit: '%' },
  ]
}
