// Runs scripts/<name>.ts on a machine that may have nothing but Node: installs what package-lock.json lists, when needed.
import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'

const root = dirname(dirname(fileURLToPath(import.meta.url)))
process.chdir(root)

const stampFile = join('node_modules', '.installed')
const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
const installed = existsSync(stampFile) ? readFileSync(stampFile, 'utf8') : ''
if (installed !== wanted) {
  console.log('Installing packages …')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  writeFileSync(stampFile, wanted)
}

const [name, ...rest] = process.argv.slice(2)
const { status } = spawnSync(process.execPath, ['--import', 'tsx', join('scripts', `${name}.ts`), ...rest], {
  stdio: 'inherit',
})
process.exit(status ?? 1)
