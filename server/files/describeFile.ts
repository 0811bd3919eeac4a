import { open, readFile, rename, rm } from 'node:fs/promises'
import sharp from 'sharp'
import { Answer } from '../../src/agreed/answers.ts'
import { largest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { longWork } from '../inTurn.ts'
import type { ReceivedFile } from './receiveForm.ts'

/** How files of the formats below begin. `sharp` reads others, too: an SVG of 3 MB took it a minute, and 2 GB of memory. */
const pictureStart = /^(\xff\xd8\xff|\x89PNG|GIF8|RIFF.{4}WEBP)/s
const pictureEndings: Record<string, string> = { jpeg: 'jpg', png: 'png', webp: 'webp', gif: 'gif' }

/** Most pixels of a picture that fits through memory row by row. `sharp` itself reads no more. */
const mostByRows = 268e6
/** Most pixels of any other picture. Cameras make 100 million. */
const mostAtOnce = 110e6
/** Most pixels of a WebP, in all its frames, if it has to be written anew: that takes five times as long as a JPEG. */
const mostInWebp = 25e6
/** Bytes of compressed texts in a PNG. They may be a thousand times as long: one megabyte took the server ten gigabytes of memory. */
const mostPackedText = 64e3

const refusal = (reason = '文件无法读取或不支持') => new Refusal(Answer.unfitPicture, reason)
const tooLarge = () => refusal('照片过大，请缩小后重试')

/** The first bytes, as latin1. */
async function readStart(path: string): Promise<string> {
  const file = await open(path)
  const { buffer } = await file.read(Buffer.alloc(12), 0, 12, 0)
  await file.close()
  return buffer.toString('latin1')
}

/** How many bytes of a PNG are compressed texts. */
function packedTextIn(png: Buffer): number {
  let sum = 0
  for (let at = 8; at + 8 <= png.length; ) {
    const length = png.readUInt32BE(at)
    const type = png.toString('latin1', at + 4, at + 8)
    // In an iTXt, the byte after the name tells whether it is compressed.
    if (type === 'zTXt' || (type === 'iTXt' && png[png.indexOf(0, at + 8) + 1] === 1)) sum += length
    at += length + 12
  }
  return sum
}

/** Reads what the beginning of a picture tells. The format follows from the bytes, not from the name. */
async function readHead({ path, size, isCut }: ReceivedFile) {
  if (isCut || size > largest.image) throw tooLarge()
  const start = await readStart(path)
  if (!pictureStart.test(start)) throw refusal()
  const read = async () => {
    const hasLongText = start.startsWith('\x89PNG') && packedTextIn(await readFile(path)) > mostPackedText
    return hasLongText ? undefined : sharp(path, { limitInputPixels: false }).metadata()
  }
  // In the queue of long work, though it mostly takes a moment: a file that was made for it keeps a thread busy for half a minute.
  const found = await longWork(read).catch(() => undefined)
  const ending = pictureEndings[found?.format ?? '']
  if (!found || !ending) throw refusal()
  return { ...found, ending }
}

/** For an original, which is kept as it came: it may have any number of pixels. */
export const endingOfPicture = async (file: ReceivedFile) => (await readHead(file)).ending

/** The format of a picture, and its size when upright. */
export async function describePicture(file: ReceivedFile) {
  const { ending, autoOrient, orientation = 1, isProgressive, pages = 1, exif, xmp, iptc } = await readHead(file)
  const { width, height } = autoOrient
  const hasCameraData = Boolean(exif || xmp || iptc)
  // Turning takes the whole picture into memory, and so does reading a progressive one, a WebP or a GIF.
  const isReadByRows = orientation === 1 && !isProgressive && /^(jpg|png)$/.test(ending)
  const isSlow = ending === 'webp' && hasCameraData && width * height * pages > mostInWebp
  if (isSlow || width * height > (isReadByRows ? mostByRows : mostAtOnce)) throw tooLarge()
  return { ending, width, height, hasCameraData }
}

/** Refuses a truncated picture. Its header alone does not show that the end is missing, so it is decoded. */
export async function checkWhole(path: string) {
  await sharp(path)
    .resize(8)
    .toBuffer()
    .catch(() => {
      throw refusal()
    })
}

/** Turns a picture upright, and removes its metadata, such as the place and the camera. */
export async function removeCameraData(path: string) {
  const clean = `${path}.clean`
  // Without `optimiseCoding`, a photo of 64 million pixels takes 80 MB of memory instead of 450.
  const quality = { quality: 92, force: false }
  const upright = sharp(path, { animated: true }).autoOrient().keepIccProfile()
  try {
    await upright
      .jpeg({ ...quality, optimiseCoding: false })
      .webp(quality)
      .toFile(clean)
    await rename(clean, path)
  } catch {
    await rm(clean, { force: true })
    throw refusal()
  }
}

/** The file extension of a video, by its first bytes. */
export async function describeVideo({ path, size, isCut }: ReceivedFile): Promise<{ ending: string }> {
  if (isCut || size > largest.video) throw refusal()
  const start = await readStart(path)
  if (start.startsWith('\x1a\x45\xdf\xa3')) return { ending: 'webm' }
  const brand = start.slice(4)
  if (!brand.startsWith('ftyp') || /^ftyp(hei|hev|mif|msf|avi)/.test(brand)) throw refusal()
  return { ending: brand === 'ftypqt  ' ? 'mov' : 'mp4' }
}
