import { open, rename, rm } from 'node:fs/promises'
import sharp from 'sharp'
import { Answer } from '../../src/agreed/answers.ts'
import { largest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import type { ReceivedFile } from './receiveForm.ts'

const pictureEndings: Record<string, string> = { jpeg: 'jpg', png: 'png', webp: 'webp', gif: 'gif' }

/** Most pixels of a picture that does not fit through memory row by row. Cameras make 100 million. */
const mostAtOnce = 110e6

const refusal = () => new Refusal(Answer.unfitPicture, '文件无法读取或不支持')

/** The format of a picture, by its bytes and not its name, and its size when upright. */
export async function describePicture({ path, size, isCut }: ReceivedFile) {
  if (isCut || size > largest.image) throw refusal()
  const found = await sharp(path)
    .metadata()
    .catch(() => undefined)
  const ending = pictureEndings[found?.format ?? '']
  if (!found || !ending) throw refusal()
  const { width, height } = found.autoOrient
  // Turning takes the whole picture into memory, and so does reading a progressive one, a WebP or a GIF.
  const isReadByRows = (found.orientation ?? 1) === 1 && !found.isProgressive && /^(jpg|png)$/.test(ending)
  if (!isReadByRows && width * height > mostAtOnce) throw refusal()
  return { ending, width, height, hasCameraData: Boolean(found.exif || found.xmp || found.iptc) }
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
  const file = await open(path)
  const { buffer } = await file.read(Buffer.alloc(12), 0, 12, 0)
  await file.close()
  if (buffer.readUInt32BE(0) === 0x1a45dfa3) return { ending: 'webm' }
  const brand = buffer.toString('latin1', 4, 12)
  if (!brand.startsWith('ftyp') || /^ftyp(hei|hev|mif|msf|avi)/.test(brand)) throw refusal()
  return { ending: brand === 'ftypqt  ' ? 'mov' : 'mp4' }
}
