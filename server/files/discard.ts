import type { Ground } from '../ground.ts'
import type { Picture } from '../tables/pictures.ts'

/**
 * For files that nothing names any more. Call it in the transaction that lets go of them: they are deleted as soon as it is written,
 * or after the next start when the server ends before that. Identity cards are among them.
 */
export function discard(server: Ground, pictures: readonly Picture[]) {
  const { store, errands } = server
  if (pictures.length === 0) return
  for (const { url, original } of pictures) store.tables.discardedFiles.put({ url, ...(original && { original }) })
  store.whenWritten(() => void errands.run(() => deleteDiscarded(server)))
}

export async function deleteDiscarded({ store, uploads }: Ground) {
  const { discardedFiles } = store.tables
  for (const file of discardedFiles.all()) {
    await uploads.remove(file)
    discardedFiles.remove(file.url)
  }
}
