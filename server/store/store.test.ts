import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { createServer } from '../createServer.ts'
import { Store } from './store.ts'

function makeFolder() {
  const parent = mkdtempSync(join(tmpdir(), 'quovix-'))
  onTestFinished(() => rmSync(parent, { recursive: true }))
  return join(parent, 'data')
}

const put = (store: Store, name: string, last = 1) => store.tables.counters.put({ name, last })
const kept = (store: Store) => store.tables.counters.all().map(({ name, last }) => `${name} ${last}`)

/** Runs a script with a store in a process of its own. */
function runElsewhere(folder: string, script: string) {
  const source = `
    import { Store } from ${JSON.stringify(join(import.meta.dirname, 'store.ts'))}
    const store = new Store(${JSON.stringify(folder)})
    const put = (name, last) => store.tables.counters.put({ name, last })
    ${script}`
  const file = `${folder}.mts`
  writeFileSync(file, source)
  try {
    execFileSync(process.execPath, ['--import', 'tsx', file], { stdio: 'pipe' })
    return ''
  } catch (error) {
    return String((error as { stderr?: Buffer }).stderr)
  }
}

it('keeps what was put, removed and put again, in its order', () => {
  const folder = makeFolder()
  const store = new Store(folder)
  for (const name of ['一', '二', '三']) put(store, name)
  put(store, '一', 2)
  store.tables.counters.remove('二')
  expect(kept(store)).toEqual(['一 2', '三 1'])
  store.close()
  expect(kept(new Store(folder))).toEqual(['一 2', '三 1'])
})

it('keeps all of a transaction or nothing when the process is killed', () => {
  const folder = makeFolder()
  runElsewhere(
    folder,
    `store.inOneGo(() => { put('一', 1); put('二', 1) })
     store.inOneGo(() => { put('一', 2); put('二', 2); process.kill(process.pid, 'SIGKILL') })`,
  )
  expect(kept(new Store(folder))).toEqual(['一 1', '二 1'])
})

it('rolls back a transaction that fails, and of a nested one just its own changes', () => {
  const folder = makeFolder()
  const store = new Store(folder)
  const told: string[] = []
  const fail = (name: string) => () => {
    put(store, name)
    put(store, '一', 9)
    store.whenWritten(() => told.push(name))
    throw new Error('no')
  }
  put(store, '一')
  expect(() => store.inOneGo(fail('二'))).toThrow('no')
  store.inOneGo(() => {
    put(store, '三')
    store.whenWritten(() => told.push('三'))
    expect(() => store.inOneGo(fail('四'))).toThrow('no')
  })
  expect(kept(store)).toEqual(['一 1', '三 1'])
  expect(told).toEqual(['三'])
  store.close()
  expect(kept(new Store(folder))).toEqual(['一 1', '三 1'])
})

it('rolls back tables that stay on disk, too', () => {
  const folder = makeFolder()
  const store = new Store(folder)
  const deeds = (from = store) => from.tables.deeds.all().map(({ id }) => id)
  const fail = (id: string) => () => {
    store.tables.deeds.put({ id })
    store.tables.deeds.remove('一')
    expect(deeds()).toContain(id)
    throw new Error('no')
  }
  store.tables.deeds.put({ id: '一' })
  expect(() => store.inOneGo(fail('二'))).toThrow('no')
  store.inOneGo(() => {
    store.tables.deeds.put({ id: '三' })
    expect(() => store.inOneGo(fail('四'))).toThrow('no')
  })
  expect(deeds()).toEqual(['一', '三'])
  store.close()
  expect(deeds(new Store(folder))).toEqual(['一', '三'])
})

it('refuses a transaction that waits for something', () => {
  const store = new Store(makeFolder())
  const waiting = async () => {
    put(store, '一')
  }
  // @ts-expect-error: the compiler refuses it as well
  expect(() => store.inOneGo(waiting)).toThrow('must not wait')
  expect(kept(store)).toEqual([])
})

it('lets only one server at a time use a folder', () => {
  const folder = makeFolder()
  const store = new Store(folder)
  put(store, '一')
  expect(runElsewhere(folder, '')).toContain('Another server uses the folder')
  store.close()
  expect(runElsewhere(folder, '')).toBe('')
})

it('puts data of another version aside', () => {
  const folder = makeFolder()
  mkdirSync(folder)
  writeFileSync(join(folder, 'store.jsonl'), '["counters",[{"name":"一","last":1}]]\n')
  expect(new Store(folder).isNew).toBe(true)
  expect(existsSync(join(`${folder}-old`, 'store.jsonl'))).toBe(true)
})

it('begins anew after a first start that was broken off', async () => {
  const folder = makeFolder()
  runElsewhere(folder, `store.inOneGo(() => { put('一', 1); process.kill(process.pid, 'SIGKILL') })`)
  const server = await createServer({ folder })
  expect(server.store.tables.letters.size).toBeGreaterThan(100)
  await server.close()
})
