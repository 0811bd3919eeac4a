import { largest } from '@/agreed/limits'
import { ImageTypeSniffer, QVImageFormat } from './ImageTypeSniffer'
import { readPictureHead } from './readPictureHead'
import { openVideo } from './videoCodec'

export type AssetKind = 'image' | 'video'

export interface MediaFacts {
  kind: AssetKind
  type: string
  /** As it is seen: upright. */
  width: number
  height: number
  /** Seconds; 0 for a picture. */
  duration: number
}

export interface MediaLimits {
  kind?: AssetKind
  /** The longest clip, in seconds. Only whole ones count: a clip of 10 seconds mostly lasts a moment more. */
  longest?: number
}

/** "out of reach": the phone does not hand it over, as with photos that lie in a cloud. */
export type MediaFault =
  'empty' | 'out of reach' | 'unreadable' | 'foreign format' | 'too large' | 'wrong kind' | 'too long'

export class UnsuitableFileError extends Error {
  constructor(readonly fault: MediaFault) {
    super(`The file is ${fault}`)
  }
}

const videoTypes = ['video/mp4', 'video/quicktime', 'video/webm']

/** Valid formats that hardly any browser shows: other users would see nothing. */
const foreignFormats = [QVImageFormat.heic, QVImageFormat.heif, QVImageFormat.tiff]

async function isForeign(file: Blob) {
  const head = new Uint8Array(await file.slice(0, 12).arrayBuffer())
  return foreignFormats.includes(ImageTypeSniffer.detect(head))
}

async function readFacts(file: Blob): Promise<MediaFacts> {
  const picture = await readPictureHead(file)
  if (picture) {
    const { type, width, height } = picture
    return { kind: 'image', type, width, height, duration: 0 }
  }
  if (await isForeign(file)) throw new UnsuitableFileError('foreign format')
  const type = file.type.split(';')[0] as string
  if (!videoTypes.includes(type)) throw new UnsuitableFileError('unreadable')
  const video = await openVideo(file).catch(() => {
    throw new UnsuitableFileError('unreadable')
  })
  const { videoWidth: width, videoHeight: height, duration } = video.element
  video.close()
  return { kind: 'video', type, width, height, duration }
}

/** Reads the kind, size and length of a picture or video. Throws an `UnsuitableFileError` if it cannot be sent, or not here. */
export async function describeMedia(file: Blob, { kind, longest = 0 }: MediaLimits = {}): Promise<MediaFacts> {
  if (file.size === 0) throw new UnsuitableFileError('empty')
  const facts = await readFacts(file)
  if (file.size > largest[facts.kind]) throw new UnsuitableFileError('too large')
  if (kind && facts.kind !== kind) throw new UnsuitableFileError('wrong kind')
  if (longest && Math.floor(facts.duration) > longest) throw new UnsuitableFileError('too long')
  return facts
}
