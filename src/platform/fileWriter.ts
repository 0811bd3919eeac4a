import { openDirectory, splitPath } from './openDirectory'
import { answerQuestions } from './WorkerLink'

export interface WriteOrder {
  path: string
  content: Blob
}

/** Exists in workers only. On the oldest iPhones these functions return promises, elsewhere they are synchronous. */
interface SyncAccessHandle {
  truncate(size: number): void | Promise<void>
  write(bytes: ArrayBuffer): number
  flush(): void | Promise<void>
  close(): void | Promise<void>
}

declare global {
  interface FileSystemFileHandle {
    createSyncAccessHandle(): Promise<SyncAccessHandle>
  }
}

/** Writes files where the page itself cannot: before iOS 26, iPhones let only workers do it. */
answerQuestions(async ({ path, content }: WriteOrder) => {
  const { folders, name } = splitPath(path)
  const directory = await openDirectory(folders, { create: true })
  const file = await (await directory.getFileHandle(name, { create: true })).createSyncAccessHandle()
  try {
    const bytes = await content.arrayBuffer()
    await file.truncate(0)
    if (file.write(bytes) < bytes.byteLength) {
      await file.truncate(0)
      throw new DOMException('The storage is full', 'QuotaExceededError')
    }
    await file.flush()
  } finally {
    await file.close()
  }
})
