import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/**
 * Keeps the files of the previous build beside the new ones, and deletes older ones: an app that was open during an upgrade still loads its
 * other pages from them. Their names change with their content, so they do not collide. `written`: the files of the new build.
 */
export function keepLastBundle(folder: string, written: readonly string[]) {
  const list = join(folder, '.last')
  const before = existsSync(list) ? readFileSync(list, 'utf8').split('\n') : readdirSync(folder)
  const kept = new Set([...before, ...written])
  for (const name of readdirSync(folder)) if (!kept.has(name.replace(/\.br$/, ''))) rmSync(join(folder, name))
  writeFileSync(list, written.join('\n'))
}
