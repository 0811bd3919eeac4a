import type { WriteOrder } from './fileWriter'
import { openDirectory, splitPath } from './openDirectory'
import { WorkerLink } from './WorkerLink'

interface FileStore {
  read(path: string): Promise<Blob | undefined>
  /** Creates missing folders, and replaces an earlier file. */
  write(path: string, content: Blob): Promise<void>
  /** A missing file is no error. */
  remove(path: string): Promise<void>
  /** Names of what lies in a folder. */
  list(folder: string): Promise<string[]>
}

let writer: WorkerLink<WriteOrder, void> | undefined

function writeInWorker(order: WriteOrder) {
  if (!writer || writer.ended) {
    writer = new WorkerLink(new Worker(new URL('./fileWriter.ts', import.meta.url), { type: 'module' }))
  }
  return writer.ask(order)
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError'

const privateFiles: FileStore = {
  async read(path) {
    const { folders, name } = splitPath(path)
    try {
      const directory = await openDirectory(folders, { create: false })
      const file = await (await directory.getFileHandle(name)).getFile()
      // An interrupted write leaves an empty file.
      return file.size > 0 ? file : undefined
    } catch (error) {
      if (isMissing(error)) return undefined
      throw error
    }
  },

  async write(path, content) {
    if (!('createWritable' in FileSystemFileHandle.prototype)) return writeInWorker({ path, content })
    const { folders, name } = splitPath(path)
    const directory = await openDirectory(folders, { create: true })
    const file = await directory.getFileHandle(name, { create: true })
    const stream = await file.createWritable()
    await stream.write(content)
    await stream.close()
  },

  async remove(path) {
    const { folders, name } = splitPath(path)
    try {
      const directory = await openDirectory(folders, { create: false })
      await directory.removeEntry(name)
    } catch (error) {
      if (!isMissing(error)) throw error
    }
  },

  async list(folder) {
    const names: string[] = []
    try {
      const directory = await openDirectory(folder.split('/'), { create: false })
      for await (const name of directory.keys()) names.push(name)
    } catch (error) {
      if (!isMissing(error)) throw error
    }
    return names
  },
}

function filesInMemory(): FileStore {
  const files = new Map<string, Blob>()
  return {
    read: async (path) => files.get(path),
    write: async (path, content) => void files.set(path, content),
    remove: async (path) => void files.delete(path),
    list: async (folder) =>
      [...files.keys()].filter((path) => path.startsWith(`${folder}/`)).map((path) => path.slice(folder.length + 1)),
  }
}

async function openStore(): Promise<FileStore> {
  try {
    await globalThis.navigator.storage.getDirectory()
    return privateFiles
  } catch {
    return filesInMemory()
  }
}

let store: Promise<FileStore> | undefined
const opened = () => {
  store ??= openStore()
  return store
}

/**
 * The app's own files, in the browser's private file system. Where that is missing (plain http, some private windows) they
 * live in memory until the reload. A path is folders and a name with slashes between.
 */
export const appFiles: FileStore = {
  read: async (path) => (await opened()).read(path),
  write: async (path, content) => (await opened()).write(path, content),
  remove: async (path) => (await opened()).remove(path),
  list: async (folder) => (await opened()).list(folder),
}

export const cachedImageFolder = 'quovixFileCache'

/** Path of a cached picture. Its name may come from outside, so it must be a single path segment (path traversal). */
export function cachedImagePath(name: string): string {
  const isPlain = name !== '' && name !== '.' && name !== '..' && !/[/\\\p{Cc}]/u.test(name)
  if (!isPlain) throw new Error('Not the name of a file')
  return `${cachedImageFolder}/${name}`
}
