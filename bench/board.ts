import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Browser, Locator, Page } from 'playwright'
import { build } from 'vite'
import { buildAssets } from '../scripts/buildAssets.ts'
import { withServer } from './withServer.ts'

/** In minutes. There are hundreds of scenes, and the machine may be busy. */
const patience = 40

/** Scenes that are open at the same time. */
const phones = 6

type OnScene = (phone: Page, frame: Locator) => Promise<void>

/** Waits until no spinner has shown for a while, so that pictures have faded in. Not for ever: some scenes always show one. */
export async function waitForContent() {
  const end = performance.now() + 15_000
  for (let calm = 0; calm < 3 && performance.now() < end; calm++) {
    await new Promise((resolve) => setTimeout(resolve, 200))
    if (document.querySelector('[aria-label="加载中"]')) calm = -1
  }
}

/** Opens the scene of a frame by itself, on a phone of its own: some scenes log in. */
async function openScene(browser: Browser, frame: Locator, run: OnScene) {
  const { address, height } = await frame.evaluate((scene: HTMLIFrameElement) => ({
    address: scene.parentElement?.querySelector('a')?.href ?? '',
    height: scene.offsetHeight,
  }))
  const phone = await browser.newPage({ viewport: { width: 375, height }, locale: 'zh-CN' })
  // A busy machine takes its time.
  phone.setDefaultTimeout(120_000)
  await phone.goto(address, { waitUntil: 'networkidle' })
  await phone.locator('[data-route]').last().waitFor()
  await phone.evaluate(waitForContent)
  await run(phone, frame)
  await phone.close()
}

/** Builds the board of all shared views and visits each scene. The board itself stays empty: a window full of scenes takes minutes. */
export async function visitScenes(onScene: OnScene, onBoard: (board: Page) => Promise<unknown> = async () => {}) {
  const pages = mkdtempSync(join(tmpdir(), 'quovix-board-'))
  const input = ['showcase/index.html', 'showcase/scene.html']
  try {
    await buildAssets()
    await build({ logLevel: 'error', build: { outDir: pages, emptyOutDir: true, rolldownOptions: { input } } })
    await withServer(
      async (address, browser) => {
        const board = await browser.newPage({ viewport: { width: 2540, height: 1400 }, locale: 'zh-CN' })
        await board.route('**/scene.html?*', (route) => route.abort())
        await board.goto(`${address}/showcase/index.html`)
        await board.locator('iframe').first().waitFor()
        const frames = await board.locator('iframe').all()
        const visit = async () => {
          for (let frame = frames.shift(); frame; frame = frames.shift()) await openScene(browser, frame, onScene)
        }
        await Promise.all(Array.from({ length: phones }, visit))
        await onBoard(board)
      },
      pages,
      patience,
    )
  } finally {
    rmSync(pages, { recursive: true })
  }
}
