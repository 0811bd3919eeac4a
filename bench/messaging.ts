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

/** A user in an open chat must not wait for the list of chats below it. */
const measureUnderChat = () =>
  withPages(async (address, browser): Promise<Figure> => {
    const page = await browser.newPage({ viewport: { width: 375, height: 812 } })
    await page.goto(address)
    await page.getByRole('button', { name: '随便逛逛' }).waitFor()
    const bestOf = { alone: Number.POSITIVE_INFINITY, watched: Number.POSITIVE_INFINITY }
    for (let round = 0; round < 3; round++) {
      for (const name of ['alone', 'watched'] as const) {
        const how = { messages: 2000, hasScreens: name === 'watched' }
        bestOf[name] = Math.min(bestOf[name], await inApp<number>(page, 'messagesUnderChat.tsx', 'arrivalTime', how))
      }
    }
    const value = bestOf.watched / bestOf.alone
    return { name: '2,000 messages with a chat over the list, against no screen', value, limit: 1.3, unit: '×' }
  })

export const benchMessaging = async (): Promise<Figure[]> => [
  ...(await measureInNode()),
  await measureInApp(),
  await measureUnderChat(),
]
