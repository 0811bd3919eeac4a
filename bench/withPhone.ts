import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright'
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { browserMemory } from './browserMemory.ts'
import { inTime } from './inTime.ts'
import { inApp } from './views.ts'
import { withPages } from './withPages.ts'

interface Phone {
  page: Page
  server: LocalServer
  /** For the user's own files, such as photos. */
  folder: string
  /** What the whole browser takes, in MB. */
  memory: () => number
}

/** The app, signed in, in a browser with a profile of its own: private windows keep files in memory. */
export function withPhone<T>(mobile: string, run: (phone: Phone) => Promise<T>): Promise<T> {
  return withPages(async (address, _browser, server) => {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-phone-'))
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
      // Without the app, so that it does not load the chats.
      const data = { username: mobile, status: '0', password: 'Quovix2026' }
      await browser.request.post(`${address}usr/login/`, { data })
      await inApp(page, 'takeLogin.ts', 'takeLogin')
      // A shorter timeout than that of `withPages`, which closes the pages.
      return await inTime(run({ page, server, folder, memory: () => browserMemory(profile) }), 10)
    } finally {
      await browser.close()
      rmSync(folder, { recursive: true })
    }
  })
}
