/*
 * Serves a folder of built pages and the data from one local server, opens a browser and passes
 * both to a callback. Result and error alike reach the caller only after the browser and server
 * are closed and the temporary folder is gone.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, chromium } from 'playwright'
import { chromiumArguments, chromiumPath } from '../scripts/chromium.ts'
import { createServer } from '../server/createServer.ts'
import type { LocalServer } from '../server/LocalServer.ts'
import { serveAppPages } from '../server/pages/appPages.ts'
import { inTime } from './inTime.ts'

/** Runs something against the built pages, a server of their own and a browser, and clears both away. */
export async function withServer<T>(
  run: (address: string, browser: Browser, server: LocalServer) => Promise<T>,
  pages = 'dist',
  minutes?: number,
): Promise<T> {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-bench-'))
  const server = await createServer({ folder })
  serveAppPages(server.http, pages)
  // Port 0 takes a free port, and the address that comes back is the one callbacks must use.
  const address = await server.listen(0)
  const browser = await chromium.launch({ executablePath: chromiumPath(), args: chromiumArguments })
  try {
    // Awaited here, so that the clean-up below waits for the callback. Without `minutes`, the
    // default of `inTime` holds.
    return await inTime(run(address, browser, server), minutes)
  } finally {
    await browser.close()
    await server.close()
    rmSync(folder, { recursive: true })
  }
}
