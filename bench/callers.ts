import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import type { Figure } from './Figure.ts'

/** What `greedyCaller.ts` sends. */
const wishes = [
  'lists within lists',
  'bodies of many keys',
  'the longest bodies',
  'forms of many keys',
  'questions for whole lists',
  'messages to a group of five hundred',
  'wrong passwords',
  'questions for pictures that nobody has seen',
]

const run = (script: string, words: string[], env = {}) =>
  spawn(process.execPath, ['--import', 'tsx', script, ...words], {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'ignore'],
  })

async function addressOf(server: ChildProcess): Promise<string> {
  let text = ''
  for await (const piece of server.stdout ?? []) {
    text += piece
    const [address] = /http:\/\/localhost:\d+/.exec(text) ?? []
    if (address) return address
  }
  throw new Error('The server did not start')
}

/** The longest wait for a list, and for a photo in a size that is not cached yet. */
async function longestWait(address: string): Promise<number> {
  const headers = { 'user-agent': 'somebody else' }
  let longest = 0
  for (const size of [60, 100, 160, 200, 300, 400, 540, 720]) {
    const start = performance.now()
    const paths = ['/main/recommend/?range_begin=0&range_end=20', `/files/seed/photo-001.jpg_${size}x${size}`]
    await Promise.all(paths.map(async (path) => (await fetch(address + path, { headers })).arrayBuffer()))
    longest = Math.max(longest, performance.now() - start)
    await wait(200)
  }
  return longest
}

/** How long others wait while one caller overloads the server. Each has its own process, so that the load does not delay the clock. */
export async function benchCallers(): Promise<Figure[]> {
  const figures: Figure[] = []
  for (const wish of wishes) {
    const folder = mkdtempSync(join(tmpdir(), 'quovix-callers-'))
    const server = run('server/start.ts', [], { PORT: '0', QUOVIX_DATA: folder })
    const address = await addressOf(server)
    await (await fetch(`${address}/files/seed/photo-001.jpg`)).arrayBuffer()
    const greedy = run('bench/greedyCaller.ts', [address, wish])
    await wait(2000)
    const value = await longestWait(address)
    greedy.kill()
    server.kill('SIGKILL')
    rmSync(folder, { recursive: true, force: true })
    figures.push({ name: `Others wait while one caller sends ${wish}`, value, limit: 1000, unit: 'ms' })
  }
  return figures
}
