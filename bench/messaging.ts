import { createServer } from 'vite'
import type { Figure } from './Figure.ts'
import { inApp } from './views.ts'
import { withPages } from './withPages.ts'

/** Runs the app's own messaging in Node, with its tables in memory. Vite reads it, as it does for the tests. */
async function measureInNode(): Promise<Figure[]> {
  const vite = await createServer({ server: { middlewareMode: true, ws: false }, logLevel: 'error', mode: 'test' })
  try {
    const module = await vite.ssrLoadModule('/bench/measureMessaging.ts')
    return await (module as typeof import('./measureMessaging.ts')).measureMessaging()
  } finally {
    await vite.close()
  }
}

/** The best of some rounds: in the others the page has waited for the machine. */
const measureInApp = () =>
  withPages(async (address, browser): Promise<Figure> => {
    const page = await browser.newPage()
    await page.goto(address)
    const rounds: number[] = []
    for (let round = 0; round < 5; round++) rounds.push(await inApp(page, 'afterDaysAway.ts', 'longestTask'))
    return { name: 'Longest task while 200 messages come in', value: Math.min(...rounds), limit: 50, unit: 'ms' }
  })

export const benchMessaging = async (): Promise<Figure[]> => [...(await measureInNode()), await measureInApp()]
