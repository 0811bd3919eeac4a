import type { Ground } from '../ground.ts'
import type { Picture } from '../tables/pictures.ts'

/**
 * Lets go of pictures: the files are deleted, unless another entry or an order shows them. Call it in the transaction that takes them
 * away: that happens as soon as it is written, or after the next start when the server ends before that. Identity cards are among them.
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
    // Sent again from now on, it is a new one.
    if (unused.includes(url)) looseUploads.remove(url)
    for (const address of unused) await uploads.remove(address as string)
    discardedFiles.remove(url)
  }
}
