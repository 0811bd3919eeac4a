import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from './createServer.ts'

/** Before all tests: the demo data is planted once, and each test's server begins with a copy. */
export default async function plantForTests() {
  const folder = mkdtempSync(join(tmpdir(), 'quovix-demo-'))
  await (await createServer({ folder })).close()
  process.env.QUOVIX_DEMO_DATA = folder
  return () => rmSync(folder, { recursive: true })
}
