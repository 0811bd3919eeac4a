import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'

/** Compressed JavaScript that a phone loads before the first screen. */
const limit = 200 * 1024

interface ManifestEntry {
  file: string
  isEntry?: boolean
  imports?: string[]
}

/** The scripts that index.html needs before anything shows, with what they import. */
export function firstLoadSize(output: string): number {
  const manifest = JSON.parse(readFileSync(join(output, '.vite/manifest.json'), 'utf8')) as Record<
    string,
    ManifestEntry
  >
  const entry = Object.keys(manifest).find((key) => manifest[key]?.isEntry)
  const files = new Set<string>()
  const follow = (key: string | undefined) => {
    const chunk = key === undefined ? undefined : manifest[key]
    if (!chunk) throw new Error(`The build has no file for ${key}`)
    if (files.has(chunk.file)) return
    files.add(chunk.file)
    chunk.imports?.forEach(follow)
  }
  follow(entry)
  return [...files].reduce((sum, file) => sum + statSync(join(output, `${file}.br`)).size, 0)
}

export function checkFirstLoad(output: string) {
  const size = firstLoadSize(output)
  console.log(`JavaScript before the first screen: ${Math.round(size / 1024)} KB compressed`)
  if (size > limit) throw new Error(`That is over the limit of ${limit / 1024} KB: load something later.`)
}
