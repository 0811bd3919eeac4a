import type { Ground } from '../ground.ts'
import type { Picture } from '../tables/pictures.ts'

/**
 * Deletes the files of pictures, unless another entry or an order shows them. Call it in the transaction that removes the pictures: the
 * files are deleted as soon as it is written, or after the next start if the server stops before. They must not stay: some show identity
 * cards.
 */
export function discard(server: Ground, pictures: readonly Pick<Picture, 'url' | 'original'>[]) {
  const { store, errands } = server
  if (pictures.length === 0) return
  for (const { url, original } of pictures) store.tables.discardedFiles.put({ url, ...(original && { original }) })
  store.whenWritten(() => void errands.run(() => deleteDiscarded(server)))
}

export async function deleteDiscarded({ store, uploads, pictures }: Ground) {
  const { discardedFiles, looseUploads } = store.tables
  for (const { url, original } of discardedFiles.all()) {
    const unused = [url, original].filter((address) => address !== undefined && !pictures.use.has(address))
    // If the user sends the same picture again, it is a new upload.
    if (unused.includes(url)) looseUploads.remove(url)
    for (const address of unused) await uploads.remove(address as string)
    discardedFiles.remove(url)
  }
}
