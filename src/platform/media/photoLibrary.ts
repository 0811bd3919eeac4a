import { Subject } from 'rxjs'
import { attempt } from '@/core/attempt'
import { inTurn } from '@/core/inTurn'
import { databaseState, openDatabase } from '@/platform/database'
import { appFiles } from '@/platform/files'
import { hasSameBytes } from '@/platform/hasSameBytes'
import type { SqlDatabase } from '@/platform/SqlDatabase'
import { type AssetKind, describeMedia, type MediaFacts, type MediaLimits } from './describeMedia'
import { makeThumbnail, usualSide } from './makeThumbnail'

/*
 * The app's own photo library
 *
 * A browser cannot list the phone's pictures. So the app keeps a library of its own: copies of what came out of the phone's
 * file chooser, the shots of its camera, and what the user has saved. Files lie in the private file system, records and
 * thumbnails in the database. A record is offered only when its file is complete.
 *
 * Each photo is offered only to the account that has added it, its owner. A photo without an owner is deleted once no draft or upload
 * needs it: that of an identity card, for example, or one from earlier versions, which knew no owners.
 */

/** A picture or video of the library. The same `id` is the same asset. */
export interface AlbumAsset {
  readonly id: string
  readonly kind: AssetKind
  /** Name of the file, as the phone calls it. */
  readonly title: string
  readonly type: string
  /** Of the picture as it is shown: upright. */
  readonly width: number
  readonly height: number
  /** Seconds; 0 for a picture. */
  readonly duration: number
  /** Bytes. */
  readonly size: number
}

/** "Recent" holds everything, "Quovix" what was saved from the app. */
export type AlbumName = 'Recent' | 'Camera' | 'Videos' | 'Quovix'

export interface Album {
  readonly name: AlbumName
  readonly count: number
}

export interface LibraryView extends MediaLimits {
  /** Ids of photos without an owner that are offered here, though nowhere else. */
  withheld?: readonly string[]
}

interface AssetQuery extends LibraryView {
  /** The last asset of the page before. */
  after?: AlbumAsset
  limit?: number
}

/** Where an asset came from. */
type Origin = 'phone' | 'Camera' | 'Quovix'

/** Disk space for copies that no draft or upload needs. Older ones are deleted: the phone still has the originals. */
const spareBytes = 1e9

const assetTable = `create table if not exists albumAsset (_id integer primary key autoincrement, place integer,
  kind text, title text, type text, width integer, height integer, duration real, size integer, modified integer,
  origin text, stored integer not null default 0)`
const thumbnailTable = 'create table if not exists albumThumbnail (asset integer primary key, picture blob, type text)'
const ownerTable = 'create table if not exists albumOwner (asset integer primary key, account text)'
const assetColumns = 'cast(_id as text) as id, kind, title, type, width, height, duration, size'
/** Counts up with each arrival: the newest asset has the highest. */
const nextPlace = '(select coalesce(max(place), 0) + 1 from albumAsset)'

const albumConditions: Record<AlbumName, string> = {
  Recent: 'true',
  Camera: `origin = 'Camera'`,
  Videos: `kind = 'video'`,
  Quovix: `origin = 'Quovix'`,
}

const isOwn = '_id in (select asset from albumOwner where account = ?)'
const isOffered = `stored = 1 and kind = coalesce(?, kind) and cast(duration as integer) <= coalesce(?, 9e9)
  and (${isOwn} or _id in (select cast(value as integer) from json_each(?)))`
const valuesOf = ({ kind, longest, withheld = [] }: LibraryView) => [
  kind,
  longest,
  photoLibrary.account(),
  JSON.stringify(withheld),
]

const folder = 'library'
const pathOf = ({ id, type }: Pick<AlbumAsset, 'id' | 'type'>) => `${folder}/${id}.${type.slice(type.indexOf('/') + 1)}`

const oneByOne = inTurn(1)
/** New thumbnails wait for this task: see `holdThumbnails`. */
let holding: Promise<unknown> | undefined

/** Ids of assets that were shown, read or added since the start: open forms may need them. */
const inUse = new Set<string>()
let prepared: { database: SqlDatabase; done: Promise<void> } | undefined

async function openLibrary(): Promise<SqlDatabase> {
  await openDatabase(thumbnailTable)
  const database = await openDatabase(assetTable)
  if (prepared?.database !== database) prepared = { database, done: prepare(database) }
  await prepared.done
  return database
}

async function prepare(database: SqlDatabase) {
  try {
    if (databaseState.value === 'memory') await beginIdsAnew(database)
    await addOwners(database)
    const broken = await database.query<AlbumAsset>(`select ${assetColumns} from albumAsset where stored = 0`)
    for (const asset of broken) await forget(database, asset)
  } catch (error) {
    prepared = undefined
    throw error
  }
}

/**
 * A database in memory is lost with the page, but its photos may be in files that stay, and in drafts. So its ids begin with the time: a
 * new photo must not overwrite an earlier one.
 */
const beginIdsAnew = (database: SqlDatabase) =>
  database.execute(
    `insert into sqlite_sequence select 'albumAsset', ? where 'albumAsset' not in (select name from sqlite_sequence)`,
    [Date.now()],
  )

/** Deletes the files of earlier databases in memory. Their ids are times, and so longer than others: see `beginIdsAnew`. */
async function dropLost(kept: readonly string[]) {
  for (const name of await appFiles.list(folder)) {
    const id = name.slice(0, name.indexOf('.'))
    const isLost = id.length > 12 && Number(id) < performance.timeOrigin
    if (isLost && !kept.includes(id)) await appFiles.remove(`${folder}/${name}`)
  }
}

/**
 * Earlier versions knew no owners. Shots of the camera exist nowhere else, so they go to the account that has used this phone. After
 * several accounts the owner is unknown: the shots are kept, and offered to none.
 */
async function addOwners(database: SqlDatabase) {
  const [table] = await database.query(`select name from sqlite_master where name = 'albumOwner'`)
  if (table) return
  const account = `select case count(*) when 1 then max(substr(name, 11)) else '' end
    from sqlite_master where type = 'table' and name glob 'chat_user_[0-9]*'`
  await database.transaction([
    [ownerTable],
    [`insert or ignore into albumOwner select _id, (${account}) from albumAsset where origin = 'Camera'`],
  ])
}

async function forget(database: SqlDatabase, asset: Pick<AlbumAsset, 'id' | 'type'>) {
  await appFiles.remove(pathOf(asset))
  await database.transaction([
    ['delete from albumThumbnail where asset = ?', [asset.id]],
    ['delete from albumOwner where asset = ?', [asset.id]],
    ['delete from albumAsset where _id = ?', [asset.id]],
  ])
}

/** The account's copy of this file, if there is one. Compares the bytes, too: some phones rename a photo each time it is chosen. */
async function findKnown(database: SqlDatabase, file: File, account: string): Promise<AlbumAsset | undefined> {
  const alike = await database.query<AlbumAsset & { isNamedSo: number }>(
    `select ${assetColumns}, title = ? and modified = ? as isNamedSo from albumAsset
     where stored = 1 and size = ? and ${isOwn} order by isNamedSo desc`,
    [file.name, file.lastModified, file.size, account],
  )
  for (const { isNamedSo, ...asset } of alike) {
    if (isNamedSo) return asset
    const stored = await appFiles.read(pathOf(asset))
    if (stored && (await hasSameBytes(stored, file))) return asset
  }
  return undefined
}

async function raise(database: SqlDatabase, asset: AlbumAsset): Promise<AlbumAsset> {
  await database.execute(`update albumAsset set place = ${nextPlace} where _id = ?`, [asset.id])
  return asset
}

async function store(
  database: SqlDatabase,
  file: File,
  { facts, origin, account }: { facts: MediaFacts; origin: Origin; account: string },
): Promise<AlbumAsset> {
  const { name: title, size, lastModified } = file
  const { rowId } = await database.execute(
    `insert into albumAsset (place, kind, title, type, width, height, duration, size, modified, origin)
     values (${nextPlace}, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    [facts.kind, title, facts.type, facts.width, facts.height, facts.duration, size, lastModified, origin],
  )
  const asset = { id: String(rowId), title, size, ...facts }
  try {
    await appFiles.write(pathOf(asset), file)
    await database.transaction([
      ['insert into albumOwner (asset, account) values (?, ?)', [rowId, account]],
      ['update albumAsset set stored = 1 where _id = ?', [rowId]],
    ])
    return asset
  } catch (error) {
    await forget(database, asset)
    throw error
  }
}

export const photoLibrary = {
  /** The account that uses the phone now. Filled by src/app/connectServices.ts. */
  account: () => 'guest',

  /** An asset was added or removed. */
  changes: new Subject<void>(),

  /** Always "Recent", and the other albums if they hold something within the limits. */
  async albums(view: LibraryView = {}): Promise<Album[]> {
    const database = await openLibrary()
    const counts = Object.entries(albumConditions).map(
      ([name, condition]) => `count(*) filter (where ${condition}) as ${name}`,
    )
    const [row = {}] = await database.query<Partial<Record<AlbumName, number>>>(
      `select ${counts.join(', ')} from albumAsset where ${isOffered}`,
      valuesOf(view),
    )
    const albums = Object.keys(albumConditions).map((name) => ({
      name: name as AlbumName,
      count: row[name as AlbumName] ?? 0,
    }))
    return albums.filter(({ name, count }) => name === 'Recent' || count > 0)
  },

  /** A page of an album, the newest first. */
  async assets(album: AlbumName, { after, limit = 50, ...view }: AssetQuery = {}): Promise<AlbumAsset[]> {
    const database = await openLibrary()
    return database.query<AlbumAsset>(
      `select ${assetColumns} from albumAsset where ${isOffered} and ${albumConditions[album]}
       and place < coalesce((select place from albumAsset where _id = ?), 9e18) order by place desc limit ?`,
      [...valuesOf(view), after?.id, limit],
    )
  },

  /**
   * Copies a file unchanged into the library. One that is there already only moves to the top. Throws an
   * `UnsuitableFileError`, or an error when the disk is full; then nothing is left behind.
   */
  async add(file: File, origin: Origin, limits?: MediaLimits): Promise<AlbumAsset> {
    const account = photoLibrary.account()
    const facts = await describeMedia(file, limits)
    const database = await openLibrary()
    const known = await findKnown(database, file, account)
    const asset = known ? await raise(database, known) : await store(database, file, { facts, origin, account })
    inUse.add(asset.id)
    photoLibrary.changes.next()
    return asset
  },

  /** The original file, or undefined if it no longer exists. */
  async file(asset: AlbumAsset): Promise<Blob | undefined> {
    inUse.add(asset.id)
    return appFiles.read(pathOf(asset))
  },

  /**
   * A thumbnail, made when it is first asked for. Undefined for a file that cannot be shown, and if `signal` was aborted before
   * its turn: users scroll faster than photos are decoded. Only thumbnails of the usual size are stored.
   */
  async thumbnail(asset: AlbumAsset, signal?: AbortSignal, side = usualSide): Promise<Blob | undefined> {
    inUse.add(asset.id)
    const database = await openLibrary()
    const isUsual = side === usualSide
    const [stored] = !isUsual
      ? []
      : await database.query<{ picture: Uint8Array<ArrayBuffer>; type: string }>(
          'select picture, type from albumThumbnail where asset = ?',
          [asset.id],
        )
    if (stored) return new Blob([stored.picture], { type: stored.type })
    const thumbnail = await oneByOne(async () => {
      await holding
      const file = signal?.aborted ? undefined : await appFiles.read(pathOf(asset))
      return file && makeThumbnail(file, asset.kind, side)
    })
    if (!thumbnail || !isUsual) return thumbnail
    const picture = new Uint8Array(await thumbnail.arrayBuffer())
    const insert = 'insert or replace into albumThumbnail (asset, picture, type) values (?, ?, ?)'
    // On a full disk it is made again each time.
    await attempt('thumbnail', () => database.execute(insert, [asset.id, picture, thumbnail.type]))
    return thumbnail
  },

  /** Makes no thumbnails while `task` runs: decoding photos during an import would double its time. */
  async holdThumbnails<T>(task: () => Promise<T>): Promise<T> {
    const running = task()
    const ended = running.catch(() => {})
    holding = ended
    try {
      return await running
    } finally {
      if (holding === ended) holding = undefined
    }
  },

  async remove(asset: AlbumAsset) {
    await forget(await openLibrary(), asset)
    photoLibrary.changes.next()
  },

  /** Takes the owner from photos: no picker offers them any more, and `dropWithheld` deletes them. */
  async withhold(assets: readonly AlbumAsset[]) {
    const database = await openLibrary()
    await database.transaction(assets.map(({ id }) => ['delete from albumOwner where asset = ?', [id]]))
  },

  /** `withhold` for all photos of an account that logs out, except shots of the app's camera: those exist nowhere else. */
  async withholdCopies(account: string) {
    const database = await openLibrary()
    await database.execute(
      `delete from albumOwner where account = ? and asset in (select _id from albumAsset where origin <> 'Camera')`,
      [account],
    )
  },

  /** Deletes the photos without an owner, except those in `held`: pass the ids from `heldPhotos`. */
  async dropWithheld(held: readonly string[]) {
    const database = await openLibrary()
    const withheld = await database.query<AlbumAsset>(
      `select ${assetColumns} from albumAsset where stored = 1 and _id not in (select asset from albumOwner)`,
    )
    for (const asset of withheld.filter(({ id }) => !held.includes(id))) await forget(database, asset)
  },

  /** Frees disk space: deletes the oldest copies beyond `spareBytes`, but no camera shot, and nothing that is in use or held. */
  async dropOldest(held: readonly string[]) {
    const kept = [...held, ...inUse]
    await photoLibrary.dropWithheld(kept)
    await dropLost(kept)
    const database = await openLibrary()
    const copies = await database.query<AlbumAsset>(
      `select ${assetColumns} from albumAsset where stored = 1 and origin <> 'Camera' order by place desc`,
    )
    let bytes = 0
    for (const asset of copies.filter(({ id }) => !kept.includes(id))) {
      bytes += asset.size
      if (bytes > spareBytes) await forget(database, asset)
    }
  },
}
