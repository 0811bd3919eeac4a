// Runs scripts/<name>.ts on a machine that may have nothing but Node: installs what package-lock.json lists, when needed.
import { execFileSync, spawn } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const [major, minor] = process.versions.node.split('.').map(Number)
if (!(major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19))) {
  console.error(`This needs Node 20.19, 22.12 or newer, and here is ${process.versions.node}.`)
  process.exit(1)
}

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
const script = spawn(process.execPath, ['--import', 'tsx', join('scripts', `${name}.ts`), ...rest], {
  stdio: 'inherit',
})
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => script.kill(signal))
// A shell between npm and this process passes no signals on. When that parent has ended, end the script, too.
const parent = process.ppid
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid !== parent && script.kill(), 500).unref()
script.on('exit', (status, signal) => {
  if (status !== 0) console.error(`${name} ended with ${signal ?? status}`)
  process.exit(status ?? 1)
})
