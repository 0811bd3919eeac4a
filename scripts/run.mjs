// Runs scripts/<name>.ts on a machine that may have nothing but Node: installs what package-lock.json lists, when needed.
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = dirname(dirname(fileURLToPath(import.meta.url)))
process.chdir(root)

/** npm lists what it has installed once all of it is there. Packages for other systems are left out. */
function isInstalled() {
  const list = join('node_modules', '.package-lock.json')
  if (!existsSync(list)) return false
  const installed = readPackages(list)
  const wanted = Object.entries(readPackages('package-lock.json')).filter(([path]) => path !== '')
  return wanted.every(([path, { version, optional }]) =>
    installed[path] ? installed[path].version === version : optional,
  )
}

const readPackages = (file) => JSON.parse(readFileSync(file, 'utf8')).packages

if (!isInstalled()) {
  console.log('Installing packages …')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
}

const [name, ...rest] = process.argv.slice(2)
const { status, signal } = spawnSync(process.execPath, ['--import', 'tsx', join('scripts', `${name}.ts`), ...rest], {
  stdio: 'inherit',
})
if (status !== 0) console.error(`${name} ended with ${signal ?? status}`)
process.exit(status ?? 1)
