import { randomBytes } from 'node:crypto'
import { mkdir, open, readFile, rename, rm, stat, writeFile } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import sharp from 'sharp'
import { drawDemoClip } from '../drawing/drawDemoClip.ts'
import { drawDemoPicture } from '../drawing/drawDemoPicture.ts'
import { longWork, shortWork } from '../inTurn.ts'
import { fileTag } from './fileTag.ts'
import { lackOfSpace } from './lackOfSpace.ts'
import type { PicturesInUse } from './picturesInUse.ts'

const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
}

/** Returns how to make the picture of an address, or undefined if the address belongs to another maker. */
type Maker = (address: string) => (() => Promise<Buffer>) | undefined

/** Plain names only: no path leaves the folder. */
export const addressForm = /^files(?:\/[\w-]+)+\.[a-z0-9]+$/
const sizeForm = /^(.+)_(\d{1,4})x(\d{1,4})$/
const largestSide = 4096
/** A larger copy of a WebP or GIF is not made: the whole picture is sent. */
const largestSlowSide = 2160
/** Lengths that the shorter side of a scaled copy may have. Requests are rounded up to them, so that each picture has few copies. */
const copySides = [60, 100, 160, 200, 300, 400, 540, 720, 860, 1080, 1440, 2160, largestSide]

interface Size {
  width: number
  height: number
}

/** Most entries of the cache `sizes`. */
const mostSizes = 20_000

/**
 * The pictures and videos under `files/`. A demo picture is drawn, and a copy scaled, at the first request; both are then kept in the
 * folder.
 */
export class Pictures {
  readonly makers: Maker[] = [(address) => this.findDemo(address)]
  /** Files that are being made, so that each is made once however many ask. */
  private readonly making = new Map<string, Promise<void>>()
  private readonly searches = new Set<Promise<unknown>>()
  /** A cache. Files never change under their name. */
  private readonly sizes = new Map<string, Size>()

  constructor(
    private readonly folder: string,
    readonly use: PicturesInUse,
  ) {}

  /** Serves a file. Identity cards are for the staff alone, even if others know the address. */
  async answer(request: FastifyRequest, reply: FastifyReply, isStaff: () => boolean) {
    const address = (request.url.split('?')[0] ?? '').replace(/\/+/g, '/').slice(1)
    const [, original = address] = sizeForm.exec(address) ?? []
    const isSecret = this.use.isSecret(original)
    const found = isSecret && !isStaff() ? undefined : await this.find(address)
    // The file may be deleted at any moment, but once open, it can be read to its end.
    const file = found && (await open(found).catch(() => undefined))
    if (!file) return reply.code(404).send()
    const stats = await file.stat()
    const sendNothing = async (code: number) => {
      await file.close()
      return reply.code(code).send()
    }
    const { size } = stats
    const etag = fileTag(stats)
    const life = isSecret ? 'private, no-store' : 'max-age=2592000'
    reply.headers({ etag, 'cache-control': life, 'accept-ranges': 'bytes' })
    if (request.headers['if-none-match'] === etag) return sendNothing(304)
    reply.type(contentTypes[extname(original)] ?? 'application/octet-stream')
    const range = readRange(request.headers.range, size)
    if (range === 'outside') {
      reply.header('content-range', `bytes */${size}`)
      return sendNothing(416)
    }
    if (range) reply.code(206).header('content-range', `bytes ${range.start}-${range.end}/${size}`)
    const { start, end } = range ?? { start: 0, end: size - 1 }
    return reply.header('content-length', end - start + 1).send(file.createReadStream({ start, end }))
  }

  async read(address: string): Promise<Buffer | undefined> {
    const file = await this.find(address)
    return file ? readFile(file) : undefined
  }

  /** Copies a picture to a new address, which cannot be guessed. */
  async copy(address: string): Promise<string | undefined> {
    const file = await this.find(address)
    if (!file) return undefined
    const copy = `files/copies/${randomBytes(16).toString('hex')}${extname(address)}`
    await writeWhole(join(this.folder, copy), await readFile(file))
    return copy
  }

  /** Waits until no more files are written. */
  async close() {
    while (this.searches.size > 0) await Promise.allSettled(this.searches)
  }

  /** The file of an address, made if need be. */
  private find(address: string): Promise<string | undefined> {
    const search = this.findOrMake(address)
    this.searches.add(search)
    const end = () => void this.searches.delete(search)
    search.then(end, end)
    return search
  }

  private async findOrMake(address: string): Promise<string | undefined> {
    const [, original = address, width, height] = sizeForm.exec(address) ?? []
    if (!addressForm.test(original)) return undefined
    // An original may have any number of pixels: more than fit into memory.
    const hasCopies = contentTypes[extname(original)]?.startsWith('image/') && !this.use.isOriginal(original)
    if (width && !hasCopies) return undefined
    const draw = this.makers.map((maker) => maker(original)).find((found) => found !== undefined)
    if (!draw && !this.use.has(original)) return undefined
    const file = join(this.folder, original)
    if (!(await exists(file))) {
      if (!draw) return undefined
      await this.make(file, draw)
    }
    if (!width) return file
    const box = { width: Number(width), height: Number(height) }
    if (Math.min(box.width, box.height) < 1 || Math.max(box.width, box.height) > largestSide) return undefined
    const side = sideFor(await this.sizeOf(file), box)
    // Writing one takes ten seconds, in which the new photos of others wait.
    if (side > largestSlowSide && !/\.(jpg|png)$/.test(original)) return file
    const copy = `${file}_${side}`
    if (await exists(copy)) return copy
    // On a full disk no copy is written: send the whole picture.
    if (lackOfSpace(this.folder, 'photos')) return file
    const found = await this.make(copy, () => shortWork(() => scale(file, side))).then(
      () => copy,
      () => file,
    )
    if (await exists(file)) return found
    // The picture was deleted meanwhile: its copy must not stay.
    await rm(copy, { force: true })
    return undefined
  }

  private async sizeOf(file: string): Promise<Size> {
    const known = this.sizes.get(file)
    if (known) return known
    const { width, height } = await sharp(file).metadata()
    if (this.sizes.size === mostSizes) this.sizes.clear()
    this.sizes.set(file, { width, height })
    return { width, height }
  }

  private findDemo(address: string) {
    const draw = drawDemoPicture(address) ?? drawDemoClip(address)
    return draw && this.use.has(address) ? () => longWork(draw) : undefined
  }

  private async make(file: string, produce: () => Promise<Buffer>) {
    const running = this.making.get(file) ?? produce().then((bytes) => writeWhole(file, bytes))
    this.making.set(file, running)
    try {
      await running
    } finally {
      this.making.delete(file)
    }
  }
}

const exists = (file: string) =>
  stat(file).then(
    () => true,
    () => false,
  )

/** Writes atomically: the file appears under its name when it is complete. */
async function writeWhole(file: string, bytes: Buffer) {
  await mkdir(dirname(file), { recursive: true })
  const begun = `${file}.new`
  try {
    await writeFile(begun, bytes)
    await rename(begun, file)
  } catch (error) {
    await rm(begun, { force: true })
    throw error
  }
}

/** The shorter side of the smallest copy that covers a box. */
function sideFor({ width, height }: Size, box: Size): number {
  const needed = Math.max(box.width / width, box.height / height) * Math.min(width, height)
  return copySides.find((side) => side >= Math.floor(needed)) ?? largestSide
}

/** Never cut, never enlarged. */
const scale = (file: string, side: number): Promise<Buffer> =>
  sharp(file)
    .resize({ width: side, height: side, fit: 'outside', withoutEnlargement: true })
    // MozJPEG: a quarter less to load, for a little more work, once. Pictures of other formats keep theirs.
    .jpeg({ mozjpeg: true, force: false })
    .toBuffer()

/** One range of bytes, as players of videos ask for it. Any other form means the whole file. */
function readRange(header: string | undefined, size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (!first && !last) return undefined
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  return start > end ? 'outside' : { start, end }
}
