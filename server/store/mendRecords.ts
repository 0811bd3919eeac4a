import { picturesIn } from '../entries/picturesIn.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import { roughPlace } from '../map/roughPlace.ts'

/**
 * What puts the records of earlier versions right. Each step runs once in a folder, and new ones come last. What cannot be mended
 * raises `shape` in openFolder.ts.
 */
const steps: ((server: Ground) => void)[] = [roughenPlaces, discardDeleted]

export function mendRecords(server: Ground) {
  const { store } = server
  const { counters } = store.tables
  const done = counters.get('mends')?.last ?? 0
  if (done === steps.length) return
  store.inOneGo(() => {
    for (const step of steps.slice(done)) step(server)
    counters.put({ name: 'mends', last: steps.length })
  })
}

/** Pictures stayed when their entries went. */
function discardDeleted(server: Ground) {
  const deleted = server.store.tables.entries.all().filter(({ isDeleted }) => isDeleted)
  discard(server, deleted.flatMap(picturesIn))
}

/** Entries told where their authors had stood. */
function roughenPlaces({ store }: Ground) {
  const { entries } = store.tables
  for (const entry of entries.all()) {
    if (entry.kind === 'series') continue
    const placeAt = roughPlace(entry.placeAt)
    if (placeAt !== entry.placeAt) entries.put({ ...entry, placeAt })
  }
}
