import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Groups } from '../chat/groups.ts'
import type { Ties } from '../chat/ties.ts'
import { picturesIn } from '../entries/picturesIn.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import { isRough, roughPlace } from '../map/roughPlace.ts'

type Mended = Ground & { groups: Groups; ties: Ties }

/**
 * What puts the records of earlier versions right, at each start: somebody may have gone back to such a version for a while. So a step
 * passes quickly over what is right already. What cannot be mended raises `shape` in openFolder.ts.
 */
const steps: ((server: Mended) => void)[] = [roughenPlaces, discardDeleted, partStrangers, takeFaces]

export function mendRecords(server: Mended) {
  // On a full disk people can read: the next start tries again.
  for (const step of steps) server.store.byTheWay(() => step(server))
}

/** Pictures stayed when their entries went. */
function discardDeleted(server: Ground) {
  const { folder, tables } = server.store
  const isThere = (address?: string) => address !== undefined && existsSync(join(folder, address))
  const pictures = tables.entries.all().flatMap((entry) => (entry.isDeleted ? picturesIn(entry) : []))
  discard(
    server,
    pictures.filter(({ url, original }) => isThere(url) || isThere(original)),
  )
}

/** Entries told where their authors had stood. */
function roughenPlaces({ store }: Ground) {
  const { entries } = store.tables
  for (const entry of entries.all()) {
    if (entry.kind === 'series' || isRough(entry.placeAt)) continue
    entries.put({ ...entry, placeAt: roughPlace(entry.placeAt) })
  }
}

/** Customers took anybody into the group of their order: who has never known its photographer goes. */
function partStrangers({ store, groups, ties }: Mended) {
  for (const group of store.tables.groups.all()) {
    const sides = groups.sidesOf(group)
    const [photographer] = sides
    if (!photographer) continue
    const members = group.members.filter((username) => {
      const { areFriends, haveMet } = ties.between(photographer, username)
      return sides.includes(username) || areFriends || haveMet
    })
    if (members.length === group.members.length) continue
    store.tables.groups.put({ ...group, members, roles: groups.readRoles(group.roles, members) })
  }
}

/** Who was banned for his picture kept it. */
function takeFaces(server: Mended) {
  for (const account of server.relations.banned()) {
    if (!account.photo) continue
    server.store.tables.accounts.put({ ...account, photo: '' })
    discard(server, [{ url: account.photo }])
  }
}
