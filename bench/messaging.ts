import { createServer } from 'vite'
import type { Figure } from './Figure.ts'

/** Runs the app's own messaging in Node, with its tables in memory. Vite reads it, as it does for the tests. */
export async function benchMessaging(): Promise<Figure[]> {
  const vite = await createServer({ server: { middlewareMode: true, ws: false }, logLevel: 'error', mode: 'test' })
  try {
    const module = await vite.ssrLoadModule('/bench/measureMessaging.ts')
    return await (module as typeof import('./measureMessaging.ts')).measureMessaging()
  } finally {
    await vite.close()
  }
}
