import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import type { Entry } from '../tables/entries.ts'
import { picturesIn } from './picturesIn.ts'

/** Deletes its pictures, too, unless the photographer is just copying a series: the copy may need them. */
export function removeEntry(server: Ground, entry: Entry) {
  const { store, relations } = server
  const { entries } = store.tables
  const isBeingCopied =
    entry.kind === 'series' &&
    relations.draftsOf(entry.author).some(({ id, kind }) => kind === 'copy' && !entries.has(id))
  store.inOneGo(() => {
    entries.put({ ...entry, isDeleted: true })
    if (!isBeingCopied) discard(server, picturesIn(entry))
  })
}
