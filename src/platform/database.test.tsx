/*
 * Tests who owns the stored database, and what happens when its files are damaged, taken away or
 * full. Each iframe acts as a second window with its own modules and worker, while the test page
 * is a window too. Several tests replace the frame's Worker class before the database is opened,
 * so that chosen requests fail as they would in a browser in trouble. Every test starts with one
 * note, "old", in a database that the test page has taken back.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { databaseState, openDatabase } from './database'
import { reclaimDatabase } from './reclaimDatabase'

const notes = 'create table if not exists notes (text text)'

/** Another window of the app, with a page and a worker of its own. */
async function openWindow() {
  const frame = document.createElement('iframe')
  document.body.append(frame)
  const page = frame.contentWindow as Window & typeof globalThis
  // The import is evaluated inside the frame, so it loads a separate copy of the module with its
  // own state. An import from here would share ours.
  const database: typeof import('./database') = await page.eval(`import('/src/platform/database.ts')`)
  return { page, database, close: () => frame.remove() }
}

beforeEach(async () => {
  // The previous test may have left the database with a frame, so opening it would not be enough.
  const database = await reclaimDatabase()
  await database.transaction([['drop table if exists notes'], [notes], ['insert into notes values (?)', ['old']]])
})
// Removing the frames also ends their workers.
afterEach(() => document.body.replaceChildren())

it('belongs to the newest window, until an older one takes it back', async () => {
  const mine = await openDatabase()
  const other = await openWindow()
  const theirs = await other.database.openDatabase()
  expect(databaseState.value).toBe('elsewhere')
  // The old handle must fail instead of writing to files that now belong to the other window, and
  // opening again must not silently take them back.
  await expect(mine.execute('delete from notes')).rejects.toThrow('another window')
  await expect(openDatabase()).rejects.toThrow('another window')
  await theirs.execute('insert into notes values (?)', ['new'])

  // Reads both notes: the other window's insert was stored, and the refused delete has changed
  // nothing.
  const again = await reclaimDatabase()
  expect(await again.query('select text from notes')).toEqual([{ text: 'old' }, { text: 'new' }])
  expect(databaseState.value).toBe('stored')
  expect(other.database.databaseState.value).toBe('elsewhere')
})

it('survives a reload in the middle of a transaction', async () => {
  const before = await openWindow()
  const database = await before.database.openDatabase()
  const kept = database.execute('insert into notes values (?)', ['kept'])
  // The recursion has no limit, so this insert never finishes and the transaction stays open until
  // the frame is removed.
  const endless = 'with recursive n(i) as (select 1 union all select i + 1 from n) insert into notes select i from n'
  database.transaction([['delete from notes'], [endless]]).catch(() => {})
  // The worker answers in order, so it has begun the transaction by now.
  await kept
  before.close()

  const after = await openWindow()
  const reopened = await after.database.openDatabase()
  // "old" is back although the delete had already been sent, and "kept" stays because it was
  // committed before.
  expect(await reopened.query('select text from notes')).toEqual([{ text: 'old' }, { text: 'kept' }])
})

/** Writes nonsense over the contents of all files. */
async function damageFiles() {
  const root = await navigator.storage.getDirectory()
  const files = await (await root.getDirectoryHandle('database')).getDirectoryHandle('.opaque')
  for await (const file of files.values()) {
    // Without keepExistingData the file would start out empty. So the first 4096 bytes stay as
    // they are, and bytes 4096 to 12287 are overwritten.
    const writer = await (file as FileSystemFileHandle).createWritable({ keepExistingData: true })
    await writer.write({ type: 'write', position: 4096, data: 'x'.repeat(8192) })
    await writer.close()
  }
}

it('starts with an empty file when the old one is damaged', async () => {
  const before = await openWindow()
  await before.database.openDatabase()
  before.close()
  // The closed window's worker releases the files a moment later.
  await vi.waitFor(damageFiles)

  const after = await openWindow()
  // The table is passed along because the new file has none. The state must be "stored": a damaged
  // file is replaced, not given up for memory.
  const database = await after.database.openDatabase(notes)
  expect(after.database.databaseState.value).toBe('stored')
  expect(await database.query('select text from notes')).toEqual([])
})

it('opens its files again when the browser has taken them away, and runs each statement once', async () => {
  const { page, database } = await openWindow()
  let isGone = false
  // Must be in place before openDatabase creates its worker.
  page.Worker = class extends page.Worker {
    postMessage(letter: { id: number; question: string | unknown[] }) {
      // Opening again brings the files back, so statements sent after it succeed.
      if (letter.question === 'open') isGone = false
      const error = { name: 'QuotaExceededError', message: 'disk I/O error' }
      // The failure is answered here and the statement never reaches SQLite, so repeating it
      // cannot insert a note twice.
      if (isGone && letter.question.length > 0)
        this.onmessage?.(new MessageEvent('message', { data: { id: letter.id, error } }))
      else super.postMessage(letter)
    }
  }
  const opened = await database.openDatabase()
  isGone = true
  // Both writes fail at about the same time, and each must still end up in the table exactly once.
  await Promise.all(['one', 'two'].map((text) => opened.execute('insert into notes values (?)', [text])))
  expect(await opened.query('select text from notes')).toEqual([{ text: 'old' }, { text: 'one' }, { text: 'two' }])
})

it('goes on in memory, with new tables, when the files do not come back', async () => {
  const { page, database } = await openWindow()
  const link = (...files: string[]) => files.map((file) => `import ${JSON.stringify(file)}`).join('\n')
  let isGone = false
  page.Worker = class extends page.Worker {
    constructor(address: URL) {
      const noFiles = `data:text/javascript,navigator.storage.getDirectory = () => Promise.reject(new Error('gone'))`
      // Imports are evaluated in order, so getDirectory is already replaced when the worker's own
      // code starts. Workers created before isGone is set load only the real script.
      const lines = isGone ? link(noFiles, address.href) : link(address.href)
      super(URL.createObjectURL(new Blob([lines], { type: 'text/javascript' })), { type: 'module' })
    }
    postMessage(letter: { id: number; question: string | unknown[] }) {
      const error = { name: 'QuotaExceededError', message: 'disk I/O error' }
      // Statements fail only while the state is "stored". Once the database has moved to memory
      // they pass, and "open" always reaches the real worker.
      if (
        isGone &&
        database.databaseState.value === 'stored' &&
        letter.question.length > 0 &&
        letter.question !== 'open'
      )
        this.onmessage?.(new MessageEvent('message', { data: { id: letter.id, error } }))
      else super.postMessage(letter)
    }
  }
  // Opens anew for each read, to get the database in use at that moment and to have its table
  // created.
  const read = async () => (await database.openDatabase(notes)).query('select text from notes')
  expect(await read()).toEqual([{ text: 'old' }])
  isGone = true
  // This read sets off the move to memory. Whether it fails itself does not matter here.
  await read().catch(() => {})
  expect(database.databaseState.value).toBe('memory')
  expect(await read()).toEqual([])
})

it('can still be read on a full disk, and written again when there is room', async () => {
  const { page, database } = await openWindow()
  let isFull = false
  page.Worker = class extends page.Worker {
    /**
     * Only opening and inserting fail; a select still reaches the worker and its open files.
     */
    postMessage(letter: { id: number; question: string | unknown[] }) {
      const error = { name: 'QuotaExceededError', message: 'disk I/O error' }
      // A new worker could not open the files either.
      if (isFull && /open|insert/.test(JSON.stringify(letter.question)))
        this.onmessage?.(new MessageEvent('message', { data: { id: letter.id, error } }))
      else super.postMessage(letter)
    }
  }
  const opened = await database.openDatabase()
  isFull = true
  const write = (text: string) => opened.execute('insert into notes values (?)', [text])
  await expect(write('lost')).rejects.toMatchObject({ name: 'QuotaExceededError' })
  expect(await opened.query('select text from notes')).toEqual([{ text: 'old' }])
  isFull = false
  // The same handle works again, without a reload. "lost" does not turn up later, since its caller
  // was told that it failed.
  await write('kept')
  expect(await opened.query('select text from notes')).toEqual([{ text: 'old' }, { text: 'kept' }])
})

it('does not take a refused lock for a loss to another window: browsers refuse it where nothing may be stored', async () => {
  // This window takes the database from the test page and is then closed, so no open window owns
  // it when the next one starts.
  const before = await openWindow()
  await before.database.openDatabase()
  before.close()

  const { page, database } = await openWindow()
  // Only the request for the lock fails; the files can still be opened, so the state must be
  // "stored" and not "elsewhere".
  page.navigator.locks.request = () => Promise.reject(new DOMException('denied', 'SecurityError'))
  await database.openDatabase()
  expect(database.databaseState.value).toBe('stored')
})
