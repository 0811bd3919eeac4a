import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser } from 'playwright'
import { build } from 'vite'
import { withServer } from '../bench/withServer.ts'
import { buildAssets } from './buildAssets.ts'

/** So many scenes are photographed side by side. */
const phones = 6

/** Ends when nothing has turned for a while, so that pictures have faded in. Some scenes load for ever. */
async function waitForContent() {
  const end = performance.now() + 15_000
  for (let calm = 0; calm < 3 && performance.now() < end; calm++) {
    await new Promise((resolve) => setTimeout(resolve, 200))
    if (document.querySelector('[aria-label="加载中"]')) calm = -1
  }
}

/** On a phone of its own: some scenes log in. */
async function photograph(browser: Browser, address: string, height: number): Promise<string> {
  const phone = await browser.newPage({ viewport: { width: 375, height }, locale: 'zh-CN' })
  // A busy machine takes its time.
  phone.setDefaultTimeout(120_000)
  await phone.goto(address, { waitUntil: 'networkidle' })
  await phone.locator('[data-route]').first().waitFor()
  await phone.evaluate(waitForContent)
  const picture = await phone.screenshot()
  await phone.close()
  return `data:image/png;base64,${picture.toString('base64')}`
}

/** Photographs each scene by itself, for a window full of them takes minutes, and puts the pictures on the board. */
async function photographBoard(browser: Browser, address: string, file: string) {
  const board = await browser.newPage({ viewport: { width: 2540, height: 1400 }, locale: 'zh-CN' })
  await board.route('**/scene.html?*', (route) => route.abort())
  await board.goto(address)
  await board.locator('iframe').first().waitFor()
  const frames = await board.locator('iframe').all()
  const takeNext = async () => {
    for (let frame = frames.shift(); frame; frame = frames.shift()) {
      const scene = await frame.evaluate(({ src, offsetHeight }: HTMLIFrameElement) => ({ src, offsetHeight }))
      const picture = await photograph(browser, scene.src, scene.offsetHeight)
      await frame.evaluate((element: HTMLIFrameElement, source) => {
        element.loading = 'eager'
        element.srcdoc = `<body style="margin: 0"><img src="${source}">`
        return new Promise((resolve) => element.addEventListener('load', resolve))
      }, picture)
    }
  }
  await Promise.all(Array.from({ length: phones }, takeNext))
  await board.screenshot({ path: file, fullPage: true })
}

/** Saves the board of all shared views as one picture. */
const file = process.argv[2] ?? 'showcase.png'
const pages = mkdtempSync(join(tmpdir(), 'quovix-showcase-'))
try {
  await buildAssets()
  const input = ['showcase/index.html', 'showcase/scene.html']
  await build({ logLevel: 'error', build: { outDir: pages, emptyOutDir: true, rolldownOptions: { input } } })
  await withServer((address, browser) => photographBoard(browser, `${address}/showcase/index.html`, file), pages)
  console.log(`Saved ${file}`)
} finally {
  rmSync(pages, { recursive: true })
}
process.exit()
