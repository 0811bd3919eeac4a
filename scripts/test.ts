import { execFileSync, spawnSync } from 'node:child_process'
import { chromiumPath } from './chromium.ts'

const hasChromium = () => {
  try {
    return chromiumPath() !== ''
  } catch {
    return false
  }
}

const hasChineseFont = () => spawnSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).stdout?.trim() !== ''

/** Views and journeys are tested in a real browser, with Chinese texts that it can draw. */
function installBrowser() {
  const missing = [...(hasChromium() ? [] : ['chromium']), ...(hasChineseFont() ? [] : ['fonts-noto-cjk'])]
  if (missing.length === 0) return
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo', '-n']
  const apt = (...args: string[]) => {
    const [command = 'apt-get', ...rest] = [...asRoot, 'apt-get', ...args]
    execFileSync(command, rest, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
  }
  try {
    apt('update', '-qq')
    apt('install', '-y', '-qq', '--no-install-recommends', ...missing)
  } catch {
    console.error(`Please install: ${missing.join(', ')}`)
    process.exit(1)
  }
}

const steps: [string, string[]][] = [
  ['biome', ['check', '--error-on-warnings', '.']],
  ['tsc', []],
  ['vitest', ['run']],
  ['tsx', ['scripts/build.ts']],
  ['playwright', ['test']],
]

const run = (command: string, args: string[]) =>
  spawnSync('npx', ['--no-install', command, ...args], { stdio: 'inherit' }).status ?? 1

/** Exit codes above this mean that a signal has ended the process. */
const crashed = 128

installBrowser()
for (const [command, args] of steps) {
  const started = performance.now()
  console.log(`\n▸ ${command} ${args.join(' ')}`)
  let status = run(command, args)
  // Retry after a crash of a tool's native code. It happens once in some two hundred runs, and tells nothing about the app.
  if (status > crashed) {
    console.error(`${command} has crashed (${status}), and begins once more`)
    status = run(command, args)
  }
  if (status !== 0) {
    console.error(`✗ ${command} failed`)
    process.exit(status)
  }
  console.log(`  ${((performance.now() - started) / 1000).toFixed(1)} s`)
}
