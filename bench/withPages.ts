/*
 * Starts a local server on an empty folder, a Vite server for the sources and a browser, hands
 * them to a callback and takes them down when it ends or fails. The server comes first, because
 * its address must be in the environment when Vite is created.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, chromium } from 'playwright'
import { createServer as createPages } from 'vite'
import { buildAssets } from '../scripts/buildAssets.ts'
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import { createServer } from '../server/createServer.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { inTime } from './inTime.ts'

/** Serves the source as `npm run dev` does, on a local server of its own, and clears both away. */
export async function withPages<T>(
  run: (address: string, browser: Browser, server: LocalServer) => Promise<T>,
): Promise<T> {
  await buildAssets()
  const folder = mkdtempSync(join(tmpdir(), 'quovix-pages-'))
  const server = await createServer({ folder })
  // Port 0 lets the system pick a free one, so the address is known only after listening.
  process.env.LOCAL_SERVER = await server.listen(0)
  // Without hot reload and file watching, a saved file cannot reload the page in the middle of a
  // measurement.
  const pages = await createPages({ logLevel: 'error', server: { port: 0, hmr: false, watch: null } })
  await pages.listen()
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: chromiumArguments })
  try {
    // The await matters: with a bare return, the `finally` block would close everything while the
    // callback still runs.
    return await inTime(run(pages.resolvedUrls?.local[0] ?? '', browser, server))
  } finally {
    await browser.close()
    await pages.close()
    await server.close()
    rmSync(folder, { recursive: true })
  }
}
