import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/**
 * An app that is open goes on after an upgrade: the pages that it has not shown yet come from the files of the build before. Those stay
 * until the next one; their names carry their content. `written`: what this build has made.
 */
export function keepLastBundle(folder: string, written: readonly string[]) {
  const list = join(folder, '.last')
  const before = existsSync(list) ? readFileSync(list, 'utf8').split('\n') : readdirSync(folder)
  const kept = new Set([...before, ...written])
  for (const name of readdirSync(folder)) if (!kept.has(name.replace(/\.br$/, ''))) rmSync(join(folder, name))
  writeFileSync(list, written.join('\n'))
}
