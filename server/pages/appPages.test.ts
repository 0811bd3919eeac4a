/*
 * Builds a temporary folder with a script, its Brotli copy and a file named like a picture, serves
 * it with `serveAppPages`, and injects requests that accept different encodings. Each answer is
 * decoded by the encoding it declares, so the test checks both the choice of encoding and the text
 * that arrives.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliCompressSync, brotliDecompressSync, gunzipSync } from 'node:zlib'
import fastify from 'fastify'
import { expect, it, onTestFinished } from 'vitest'
import { serveAppPages } from './appPages.ts'

it('sends texts by Brotli, or by gzip to browsers that do not accept that, as over plain http', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-pages-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const script = 'const name = "小鱼"'
  writeFileSync(join(folder, 'app.js'), script)
  writeFileSync(join(folder, 'app.js.br'), brotliCompressSync(script))
  // It has no `.br` copy beside it. That alone is why it goes out uncompressed, even to a browser
  // that accepts gzip.
  writeFileSync(join(folder, 'icon.png'), script)
  const http = fastify()
  serveAppPages(http, folder)
  const read = async (url: string, accepted: string) => {
    const { headers, rawPayload } = await http.inject({ url, headers: { 'accept-encoding': accepted } })
    // Without the header the key is the word "undefined", which finds no decoder, and the payload
    // is read as it came.
    const decode = { br: brotliDecompressSync, gzip: gunzipSync }[String(headers['content-encoding'])]
    return [headers['content-encoding'], String(decode?.(rawPayload) ?? rawPayload)]
  }

  expect(await read('/app.js', 'gzip, deflate, br')).toEqual(['br', script])
  expect(await read('/app.js', 'gzip, deflate')).toEqual(['gzip', script])
  expect(await read('/app.js', 'identity')).toEqual([undefined, script])
  expect(await read('/icon.png', 'gzip, deflate')).toEqual([undefined, script])
})
