import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The installed Chromium: `CHROMIUM` if set, else the first on the PATH. Tests and benchmarks run in it. */
export function chromiumPath(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  const found = folders
    .flatMap((folder) => ['chromium', 'chromium-browser', 'google-chrome'].map((name) => join(folder, name)))
    .find((path) => existsSync(path))
  if (!found) throw new Error('No Chromium found: install it, or set CHROMIUM to its path.')
  return found
}

/** Keeps Chromium from calling its maker's servers, which a closed network answers with long waits. */
export const chromiumArguments = ['--disable-background-networking', '--disable-component-update', '--disable-sync']
