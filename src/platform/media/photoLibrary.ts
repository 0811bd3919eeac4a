import { Subject } from 'rxjs'
import { inTurn } from '@/core/inTurn'
import { openDatabase } from '@/platform/database'
import { appFiles } from '@/platform/files'
import { hasSameBytes } from '@/platform/hasSameBytes'
import type { SqlDatabase } from '@/platform/SqlDatabase'
import { type AssetKind, describeMedia, type MediaFacts, type MediaLimits } from './describeMedia'
import { makeThumbnail, usualSide } from './makeThumbnail'

/*
 * The app's own photo library
 *
 * A browser cannot list the phone's pictures. So the app keeps a library of its own: copies of what came out of the phone's
 * file chooser, the shots of its camera, and what a person has saved. Files lie in the private file system, records and
 * thumbnails in the database. A record is seen by others only when its file is whole.
 *
 * Each photo is offered to the account that has brought it. What nobody is offered any more stays as long as a draft or an upload
 * holds it: an identity card, and what earlier versions kept for all accounts together.
 */

/** A picture or video of the library. The same `id` is the same asset. */
export interface AlbumAsset {
  readonly id: string
  readonly kind: AssetKind
  /** Name of the file, as the phone calls it. */
  readonly title: string
  readonly type: string
  /** As it is seen: upright. */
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
  /** Ids of photos that are offered here, though nowhere else. */
  withheld?: readonly string[]
}

interface AssetQuery extends LibraryView {
  /** The last asset of the page before. */
  after?: AlbumAsset
  limit?: number
}

/** Where an asset came from. */
type Origin = 'phone' | 'Camera' | 'Quovix'

/** Copies that nobody needs may take so much. The phone still has the others. */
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

const isHis = '_id in (select asset from albumOwner where account = ?)'
const isOffered = `stored = 1 and kind = coalesce(?, kind) and cast(duration as integer) <= coalesce(?, 9e9)
  and (${isHis} or _id in (select cast(value as integer) from json_each(?)))`
const valuesOf = ({ kind, longest, withheld = [] }: LibraryView) => [
  kind,
  longest,
  photoLibrary.account(),
  JSON.stringify(withheld),
]

const pathOf = ({ id, type }: Pick<AlbumAsset, 'id' | 'type'>) => `library/${id}.${type.slice(type.indexOf('/') + 1)}`

const oneByOne = inTurn(1)
/** New thumbnails wait for it. */
let holding: Promise<unknown> | undefined

/** What this session has shown, read or added: forms may hold it. */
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
    await addOwners(database)
    const broken = await database.query<AlbumAsset>(`select ${assetColumns} from albumAsset where stored = 0`)
    for (const asset of broken) await forget(database, asset)
  } catch (error) {
    prepared = undefined
    throw error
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

/** The account's asset that is this very file. Phones may call a photo otherwise each time it is chosen. */
async function findKnown(database: SqlDatabase, file: File, account: string): Promise<AlbumAsset | undefined> {
  const alike = await database.query<AlbumAsset & { isNamedSo: number }>(
    `select ${assetColumns}, title = ? and modified = ? as isNamedSo from albumAsset
     where stored = 1 and size = ? and ${isHis} order by isNamedSo desc`,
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
  /** Who uses the phone. Filled by src/app/connectServices.ts. */
  account: () => 'guest',

  /** Something was added or has gone. */
  changes: new Subject<void>(),

  /** "Recent" always, the others when they hold something within the limits. */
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
   * Copies a file into the library, as it is. One that is there already only moves to the top. It fails with an
   * `UnsuitableFileError`, or when the phone is full; then nothing is left behind.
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

  /** The file as it came. Nothing when it has gone. */
  async file(asset: AlbumAsset): Promise<Blob | undefined> {
    inUse.add(asset.id)
    return appFiles.read(pathOf(asset))
  },

  /**
   * A small picture, made when first asked for. Nothing for a file that cannot be shown, and when nobody wants it any more
   * as its turn comes: fingers scroll faster than photos are decoded. Only those of the usual size are kept.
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
    await database.execute('insert or replace into albumThumbnail (asset, picture, type) values (?, ?, ?)', [
      asset.id,
      new Uint8Array(await thumbnail.arrayBuffer()),
      thumbnail.type,
    ])
    return thumbnail
  },

  /** Makes no thumbnails while this lasts: decoding photos beside an import would double its time. */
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

  /** Offers them to nobody from now on. They go with `dropWithheld`. */
  async withhold(assets: readonly AlbumAsset[]) {
    const database = await openLibrary()
    await database.transaction(assets.map(({ id }) => ['delete from albumOwner where asset = ?', [id]]))
  },

  /** For an account that has logged out. Shots of the camera exist nowhere else: they wait for it. */
  async withholdCopies(account: string) {
    const database = await openLibrary()
    await database.execute(
      `delete from albumOwner where account = ? and asset in (select _id from albumAsset where origin <> 'Camera')`,
      [account],
    )
  },

  /** Drops what nobody is offered any more, unless it is held: `heldPhotos` tells. */
  async dropWithheld(held: readonly string[]) {
    const database = await openLibrary()
    const withheld = await database.query<AlbumAsset>(
      `select ${assetColumns} from albumAsset where stored = 1 and _id not in (select asset from albumOwner)`,
    )
    for (const asset of withheld.filter(({ id }) => !held.includes(id))) await forget(database, asset)
  },

  /** Makes room: drops the oldest copies beyond the spare space, but no camera shot and nothing that is in use or held. */
  async dropOldest(held: readonly string[]) {
    const kept = [...held, ...inUse]
    await photoLibrary.dropWithheld(kept)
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
