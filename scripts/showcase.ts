import { withPages } from '../bench/withPages.ts'

const file = process.argv[2] ?? 'showcase.png'

/** Saves the board of all shared views as one picture. */
await withPages(async (address, browser) => {
  const page = await browser.newPage({ viewport: { width: 2540, height: 1400 } })
  page.setDefaultTimeout(180_000)
  await page.goto(`${address}showcase/`)
  await page.locator('iframe').first().waitFor()
  await page.locator('iframe').evaluateAll((all) => {
    // Else only those in sight are loaded.
    for (const frame of all as HTMLIFrameElement[]) frame.loading = 'eager'
  })
  const scenes = await page.locator('iframe').all()
  await Promise.all(scenes.map((scene) => scene.contentFrame().locator('[data-route]').first().waitFor()))
  await page.waitForLoadState('networkidle')
  await page.screenshot({ path: file, fullPage: true })
})
console.log(`Saved ${file}`)
process.exit()
