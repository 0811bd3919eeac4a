import { randomBytes } from 'node:crypto'
import { mkdir, open, readFile, rename, stat, writeFile } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import sharp from 'sharp'
import { drawDemoClip } from '../drawing/drawDemoClip.ts'
import { drawDemoPicture } from '../drawing/drawDemoPicture.ts'
import { fileTag } from './fileTag.ts'
import { inTurn } from './inTurn.ts'

const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
}

/** How to make the picture of an address; nothing for addresses of others. */
type Maker = (address: string) => (() => Promise<Buffer>) | undefined | Promise<(() => Promise<Buffer>) | undefined>

/** Plain names only: an address never leaves the folder. */
const addressForm = /^files(?:\/[\w-]+)+\.[a-z0-9]+$/
const sizeForm = /^(.+)_(\d{1,4})x(\d{1,4})$/

/**
 * The pictures and videos under `files/`. A demo picture is drawn and a size variant is scaled when somebody first asks
 * for it; both are then kept in the folder.
 */
export class Pictures {
  readonly makers: Maker[] = [drawDemoPicture, drawDemoClip]
  /** Files that are being made, so that each is made once however many ask. */
  private readonly making = new Map<string, Promise<void>>()
  /** Drawing takes the threads that files are read with: some stay free. */
  private readonly draw = inTurn(3)

  constructor(private readonly folder: string) {}

  async answer(request: FastifyRequest, reply: FastifyReply) {
    const address = (request.url.split('?')[0] ?? '').replace(/\/+/g, '/').slice(1)
    const found = await this.find(address)
    // It may be deleted at any moment, but what is open can be read to its end.
    const file = found && (await open(found).catch(() => undefined))
    if (!file) return reply.code(404).send()
    const stats = await file.stat()
    const sendNothing = async (code: number) => {
      await file.close()
      return reply.code(code).send()
    }
    const { size } = stats
    const etag = fileTag(stats)
    const [, original = address] = sizeForm.exec(address) ?? []
    reply.headers({ etag, 'cache-control': 'max-age=2592000', 'accept-ranges': 'bytes' })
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

  /** Gives a picture an address of its own that nobody can guess. */
  async copy(address: string): Promise<string | undefined> {
    const file = await this.find(address)
    if (!file) return undefined
    const copy = `files/copies/${randomBytes(16).toString('hex')}${extname(address)}`
    await writeWhole(join(this.folder, copy), await readFile(file))
    return copy
  }

  /** The file of an address, made if need be. */
  private async find(address: string): Promise<string | undefined> {
    const [, original = address, width, height] = sizeForm.exec(address) ?? []
    if (!addressForm.test(original)) return undefined
    if (width && !contentTypes[extname(original)]?.startsWith('image/')) return undefined
    const file = join(this.folder, original)
    if (!(await exists(file))) {
      const draw = await this.findMaker(original)
      if (!draw) return undefined
      await this.make(file, draw)
    }
    if (!width) return file
    const box = { width: Number(width), height: Number(height) }
    if (box.width < 1 || box.height < 1 || box.width > 4096 || box.height > 4096) return undefined
    const variant = join(this.folder, address)
    if (!(await exists(variant))) await this.make(variant, () => scale(file, box))
    return variant
  }

  private async findMaker(address: string) {
    for (const maker of this.makers) {
      const draw = await maker(address)
      if (draw) return draw
    }
    return undefined
  }

  private async make(file: string, produce: () => Promise<Buffer>) {
    const running = this.making.get(file) ?? this.draw(produce).then((bytes) => writeWhole(file, bytes))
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

/** Nobody ever reads half a file: it appears under its name when it is complete. */
async function writeWhole(file: string, bytes: Buffer) {
  await mkdir(dirname(file), { recursive: true })
  await writeFile(`${file}.new`, bytes)
  await rename(`${file}.new`, file)
}

/** Covers the box in the picture's own proportions: never cut, never enlarged. */
function scale(file: string, box: { width: number; height: number }): Promise<Buffer> {
  return sharp(file)
    .resize({ ...box, fit: 'outside', withoutEnlargement: true })
    .toBuffer()
}

/** One range of bytes, as players of videos ask for it. Any other form means the whole file. */
function readRange(header: string | undefined, size: number) {
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? []
  if (!first && !last) return undefined
  const start = first ? Number(first) : Math.max(0, size - Number(last))
  const end = first && last ? Math.min(Number(last), size - 1) : size - 1
  return start > end ? 'outside' : { start, end }
}
