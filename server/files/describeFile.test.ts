import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { crc32, deflateSync } from 'node:zlib'
import sharp from 'sharp'
import { expect, it, onTestFinished } from 'vitest'
import { describePicture, endingOfPicture } from './describeFile.ts'
import type { ReceivedFile } from './receiveForm.ts'

function chunk(type: string, data: Uint8Array | number[]) {
  const content = Buffer.concat([Buffer.from(type), Buffer.from(data)])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length)
  frame.writeUInt32BE(crc32(content), 4)
  return Buffer.concat([frame.subarray(0, 4), content, frame.subarray(4)])
}

/** The beginning of a PNG, which tells its size: the whole of a large one takes seconds to make. */
function beginningOfPng(side: number, isInterlaced: boolean, ...more: Buffer[]) {
  const bytesOf = (value: number) => [0, 0, value >> 8, value & 255]
  const header = [...bytesOf(side), ...bytesOf(side), 8, 2, 0, 0, Number(isInterlaced)]
  const start = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')
  return Buffer.concat([start, chunk('IHDR', header), ...more, chunk('IDAT', [0])])
}

async function received(bytes: Buffer): Promise<ReceivedFile> {
  const folder = await mkdtemp(join(tmpdir(), 'quovix-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const path = join(folder, 'picture')
  await writeFile(path, bytes)
  return { path, size: bytes.length, isCut: false } as ReceivedFile
}

it.each([
  ['accepts a large picture', 16_000, false, true],
  ['accepts an interlaced one that a camera may have made', 10_000, true, true],
  ['refuses a larger interlaced one, because it takes as much memory as it has pixels', 16_000, true, false],
])('%s', async (_, side, isInterlaced, isAccepted) => {
  const file = await received(beginningOfPng(side, isInterlaced))
  const found = describePicture(file)
  if (isAccepted) expect(await found).toMatchObject({ width: side, height: side })
  else await expect(found).rejects.toThrow('照片过大')
  expect(await endingOfPicture(file)).toBe('png')
})

it.each([
  ['zTXt', 'x\0\0', 1, true],
  ['zTXt', 'x\0\0', 20, false],
  ['iTXt', 'x\0\x01\0\0\0', 20, false],
  ['iTXt', 'x\0\0\0\0\0', 20, true],
])(
  'refuses a PNG with much compressed text, which would fill the memory: %s %j, %i times',
  async (type, head, count, isAccepted) => {
    const text = chunk(type, Buffer.concat([Buffer.from(head), deflateSync(Buffer.alloc(4e6))]))
    const found = describePicture(await received(beginningOfPng(8, false, ...Array(count).fill(text))))
    if (isAccepted) expect(await found).toMatchObject({ width: 8 })
    else await expect(found).rejects.toThrow('文件无法读取')
  },
)

it.each([
  ['accepts a moving picture', undefined, true],
  ['counts all frames of one that has to be written anew', { IFD3: { GPSLatitudeRef: 'N' } }, false],
])('%s', async (_, exif, isAccepted) => {
  const frame = (background: string) => sharp({ create: { width: 9, height: 9, channels: 3, background } }).png()
  const frames = await Promise.all(['red', 'blue'].map((color) => frame(color).toBuffer()))
  const moving = sharp(frames, { join: { animated: true } }).webp()
  const bytes = await (exif ? moving.withExif(exif) : moving).toBuffer()
  // Its size, as the head of a WebP tells it: width and height, each less one.
  const side = 3600
  for (const place of [24, 27]) bytes.writeUIntLE(side - 1, place, 3)
  const found = describePicture(await received(bytes))
  if (isAccepted) expect(await found).toMatchObject({ width: side, height: side })
  else await expect(found).rejects.toThrow('照片过大')
})
