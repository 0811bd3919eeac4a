import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, type Page } from '@playwright/test'
import { createServer, type LocalServer } from '../server/app.ts'
import { serveAppPages } from '../server/appPages.ts'

interface Journey {
  /** A server of the journey's own, with the demo data. */
  server: LocalServer
}

/** Each journey goes through the built app, on a server and in a browser of its own. */
export const test = base.extend<Journey>({
  // biome-ignore lint/correctness/noEmptyPattern: playwright reads the names of what is needed from this pattern
  server: async ({}, use) => {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-journey-'))
    const server = await createServer({ folder })
    serveAppPages(server.http, 'dist')
    await server.listen(0)
    await use(server)
    await server.close()
    rmSync(folder, { recursive: true })
  },
  baseURL: async ({ server }, use) => {
    const address = server.http.server.address()
    await use(`http://localhost:${typeof address === 'object' ? address?.port : ''}`)
  },
})

export { expect } from '@playwright/test'

export const password = 'Quovix2026'

/** From the login page into the app. */
export async function logIn(page: Page, mobile = '12000000301') {
  await page.getByPlaceholder('请输入手机号').fill(mobile)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.getByRole('navigation').waitFor()
}

/** A finger that is put down and drawn over the screen. */
export async function swipe(page: Page, from: [x: number, y: number], to: [x: number, y: number], steps = 8) {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', x: number, y: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
  await send('touchStart', ...from)
  for (let step = 1; step <= steps; step++) {
    const part = step / steps
    await send('touchMove', from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part)
  }
  await send('touchEnd', ...to)
  await session.detach()
}
