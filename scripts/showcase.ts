import type { Locator, Page } from 'playwright'
import { visitScenes } from '../bench/board.ts'

/** Puts a picture of the scene in its place on the board. */
async function photograph(phone: Page, frame: Locator) {
  const picture = await phone.screenshot()
  await frame.evaluate((scene: HTMLIFrameElement, source) => {
    scene.srcdoc = `<body style="margin: 0"><img src="data:image/png;base64,${source}">`
    return new Promise((resolve) => scene.addEventListener('load', resolve))
  }, picture.toString('base64'))
}

/** Saves the board of all shared views as one picture. */
const file = process.argv[2] ?? 'showcase.png'
await visitScenes(photograph, (board) => board.screenshot({ path: file, fullPage: true }))
console.log(`Saved ${file}`)
process.exit()
