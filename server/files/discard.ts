import type { Ground } from '../ground.ts'
import type { Picture } from '../tables/pictures.ts'

/**
 * Deletes the files of pictures, unless another entry or an order shows them. Call it in the transaction that removes the pictures: the
 * files are deleted as soon as it is written, or after the next start if the server stops before. They must not stay: some show identity
 * cards.
 */
export function discard(server: Ground, pictures: readonly Pick<Picture, 'url' | 'original'>[]) {
  const { store, errands } = server
  const files = pictures.filter(({ url }) => url !== '')
  if (files.length === 0) return
  for (const { url, original } of files) store.tables.discardedFiles.put({ url, ...(original && { original }) })
  store.whenWritten(() => void errands.run(() => deleteDiscarded(server)))
}

export async function deleteDiscarded({ store, uploads, pictures, errands }: Ground) {
  const { discardedFiles, looseUploads } = store.tables
  for (const { url, original } of discardedFiles.all()) {
    const unused = [url, original].filter((address) => address !== undefined && !pictures.use.has(address))
    // If the user sends the same picture again, it is a new upload.
    if (unused.includes(url)) looseUploads.remove(url)
    // An errand of its own: a file that cannot be deleted now is tried again each minute, and holds up no other.
    await errands.run(async () => {
      for (const address of unused) await uploads.remove(address as string)
      discardedFiles.remove(url)
    })
  }
}
