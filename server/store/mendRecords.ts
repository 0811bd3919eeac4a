import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Groups } from '../chat/groups.ts'
import type { Ties } from '../chat/ties.ts'
import { picturesIn } from '../entries/picturesIn.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import { isRough, roughPlace } from '../map/roughPlace.ts'
import { isPlainHash, sealAddress } from '../people/sealAddress.ts'

type Mended = Ground & { groups: Groups; ties: Ties }

/**
 * Migrations for records of earlier versions. They run at each start, because such a version may have run again in between. So each is
 * idempotent, and quick when nothing is left to do. If old records cannot be migrated, raise `shape` in openFolder.ts.
 */
const steps: ((server: Mended) => void)[] = [
  roughenPlaces,
  discardDeleted,
  partStrangers,
  takeFaces,
  dropFaceCovers,
  sealAddresses,
]

export function mendRecords(server: Mended) {
  // On a full disk the migrations fail, but users can still read. The next start tries again.
  for (const step of steps) server.store.byTheWay(() => step(server))
}

/** Earlier versions did not delete the pictures of deleted entries. */
function discardDeleted(server: Ground) {
  const { folder, tables } = server.store
  const isThere = (address?: string) => address !== undefined && existsSync(join(folder, address))
  const pictures = tables.entries.all().flatMap((entry) => (entry.isDeleted ? picturesIn(entry) : []))
  discard(
    server,
    pictures.filter(({ url, original }) => isThere(url) || isThere(original)),
  )
}

/** Earlier versions stored the exact place of the author's phone. */
function roughenPlaces({ store }: Ground) {
  const { entries } = store.tables
  for (const entry of entries.all()) {
    if (entry.kind === 'series' || isRough(entry.placeAt)) continue
    entries.put({ ...entry, placeAt: roughPlace(entry.placeAt) })
  }
}

/**
 * Earlier versions let customers add any user to the group of an order. Removes those who have never been in touch with its photographer.
 */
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

/** Earlier versions did not delete the avatars of banned users. */
function takeFaces(server: Mended) {
  for (const account of server.relations.banned()) {
    if (!account.photo) continue
    server.store.tables.accounts.put({ ...account, photo: '' })
    discard(server, [{ url: account.photo }])
  }
}

/** Earlier versions stored the author's avatar in an article without pictures: replaced later, it stayed public there. */
function dropFaceCovers(server: Ground) {
  const { entries } = server.store.tables
  for (const entry of entries.all()) {
    if (entry.kind !== 'article') continue
    const isNamed = entry.pictures.some(({ url }) => entry.body.includes(url))
    if (isNamed || entry.pictures.length === 0) continue
    entries.put({ ...entry, pictures: [] })
    discard(server, entry.pictures)
  }
}

/** Earlier versions stored hashes of IP addresses that could be reversed. */
function sealAddresses({ store }: Ground) {
  const { accounts, shares } = store.tables
  for (const account of accounts.all()) {
    const { lastAddress = '' } = account
    if (isPlainHash(lastAddress)) accounts.put({ ...account, lastAddress: sealAddress(store, lastAddress) })
  }
  for (const share of shares.all()) {
    if (!isPlainHash(share.visitor)) continue
    shares.remove(`${share.entryId} ${share.visitor} ${share.day}`)
    shares.put({ ...share, visitor: sealAddress(store, share.visitor) })
  }
}
