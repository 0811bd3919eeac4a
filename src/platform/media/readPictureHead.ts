interface PictureHead {
  type: 'image/jpeg' | 'image/png' | 'image/webp' | 'image/gif'
  /** As the picture is seen: upright. */
  width: number
  height: number
  /** EXIF orientation of the pixels in the file, from 1 to 8; 1 is upright. */
  turn: number
}

const windowSize = 64 * 1024

/** Reads a few bytes here and there without loading the whole file. */
class FileBytes {
  private start = 0
  private loaded = new DataView(new ArrayBuffer(0))

  constructor(private readonly file: Blob) {}

  /** Fewer bytes than asked for where the file ends. */
  async at(offset: number, length: number): Promise<DataView> {
    if (offset < this.start || offset + length > this.start + this.loaded.byteLength) {
      this.start = offset
      this.loaded = new DataView(await this.file.slice(offset, offset + Math.max(length, windowSize)).arrayBuffer())
    }
    const from = offset - this.start
    return new DataView(this.loaded.buffer, from, Math.min(length, this.loaded.byteLength - from))
  }
}

const textAt = (bytes: DataView, offset: number, length: number) =>
  String.fromCharCode(...new Uint8Array(bytes.buffer, bytes.byteOffset + offset, length))

/**
 * Kind and size of a picture from its first bytes: decoding hundreds of photos for that would take minutes. Nothing for
 * files that are no picture of these kinds.
 */
export async function readPictureHead(file: Blob): Promise<PictureHead | undefined> {
  const bytes = new FileBytes(file)
  const first = await bytes.at(0, 30)
  if (first.byteLength < 30) return undefined
  if (first.getUint16(0) === 0xffd8) return readJpeg(bytes)
  const size = readPng(first) ?? readGif(first) ?? readWebp(first)
  return size && size.width > 0 && size.height > 0 ? { ...size, turn: 1 } : undefined
}

function readPng(bytes: DataView) {
  if (bytes.getUint32(0) !== 0x89504e47) return undefined
  return { type: 'image/png', width: bytes.getUint32(16), height: bytes.getUint32(20) } as const
}

function readGif(bytes: DataView) {
  if (textAt(bytes, 0, 4) !== 'GIF8') return undefined
  return { type: 'image/gif', width: bytes.getUint16(6, true), height: bytes.getUint16(8, true) } as const
}

function readWebp(bytes: DataView) {
  if (textAt(bytes, 0, 4) !== 'RIFF' || textAt(bytes, 8, 4) !== 'WEBP') return undefined
  const type = 'image/webp'
  const fourteenBits = 0x3fff
  switch (textAt(bytes, 12, 4)) {
    case 'VP8X':
      return {
        type,
        width: 1 + (bytes.getUint32(24, true) & 0xffffff),
        height: 1 + (bytes.getUint32(26, true) >>> 8),
      } as const
    case 'VP8L': {
      const bits = bytes.getUint32(21, true)
      return { type, width: 1 + (bits & fourteenBits), height: 1 + ((bits >>> 14) & fourteenBits) } as const
    }
    case 'VP8 ':
      return {
        type,
        width: bytes.getUint16(26, true) & fourteenBits,
        height: bytes.getUint16(28, true) & fourteenBits,
      } as const
  }
}

/** The markers C0 to CF begin a frame, with its size, except for three of them. */
const isFrame = (marker: number) => marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)

async function readJpeg(bytes: FileBytes): Promise<PictureHead | undefined> {
  let turn = 1
  for (let offset = 2; ; ) {
    const segment = await bytes.at(offset, 10)
    if (segment.byteLength < 10 || segment.getUint8(0) !== 0xff) return undefined
    const marker = segment.getUint8(1)
    const length = segment.getUint16(2)
    if (marker === 0xff) {
      // Padding before a marker.
      offset++
      continue
    }
    // Damaged: a length counts its own two bytes.
    if (length < 2) return undefined
    if (isFrame(marker)) {
      const [height, width] = [segment.getUint16(5), segment.getUint16(7)]
      if (width === 0 || height === 0) return undefined
      const isSideways = turn > 4
      return { type: 'image/jpeg', width: isSideways ? height : width, height: isSideways ? width : height, turn }
    }
    if (marker === 0xe1) turn = readTurn(await bytes.at(offset + 4, length - 2)) ?? turn
    offset += 2 + length
  }
}

/** The orientation in an EXIF segment. */
function readTurn(exif: DataView): number | undefined {
  const tiff = 6
  if (exif.byteLength < 14 || textAt(exif, 0, 4) !== 'Exif') return undefined
  const isLittle = exif.getUint16(tiff) === 0x4949
  const entries = tiff + exif.getUint32(tiff + 4, isLittle)
  if (entries + 2 > exif.byteLength) return undefined
  for (let entry = entries + 2; entry + 12 <= exif.byteLength; entry += 12) {
    if (entry >= entries + 2 + exif.getUint16(entries, isLittle) * 12) return undefined
    if (exif.getUint16(entry, isLittle) !== 0x0112) continue
    const turn = exif.getUint16(entry + 8, isLittle)
    return turn >= 1 && turn <= 8 ? turn : undefined
  }
}
