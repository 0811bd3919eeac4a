import type { FFmpeg } from '@ffmpeg/ffmpeg'
import { AppLogger } from '@/core/AppLogger'
import { inTurn } from '@/core/inTurn'

/** The encoder takes much memory: it goes when nobody has spoken for a while. */
const rest = 60_000

let encoder: Promise<FFmpeg> | undefined
let closing: ReturnType<typeof setTimeout> | undefined

async function load(): Promise<FFmpeg> {
  const [{ FFmpeg }, ...addresses] = await Promise.all([
    import('@ffmpeg/ffmpeg'),
    import('@ffmpeg/ffmpeg/worker?worker&url'),
    import('@ffmpeg/core?url'),
    import('@ffmpeg/core/wasm?url'),
  ])
  const [classWorkerURL, coreURL, wasmURL] = addresses.map((file) => new URL(file.default, window.location.href).href)
  const ffmpeg = new FFmpeg()
  // Without addresses of ours it would fetch its files from elsewhere.
  await ffmpeg.load({ classWorkerURL, coreURL, wasmURL })
  return ffmpeg
}

function open(): Promise<FFmpeg> {
  clearTimeout(closing)
  encoder ??= load().catch((error) => {
    encoder = undefined
    throw error
  })
  return encoder
}

/** Called when the encoder has nothing to do. Loading it may take longer than its rest. */
function closeLater() {
  clearTimeout(closing)
  closing = setTimeout(async () => {
    const open = encoder
    encoder = undefined
    ;(await open)?.terminate()
  }, rest)
}

/** The encoder knows its files by their names: a second recording must not take the place of the first. */
const oneByOne = inTurn(1)

const settings = '-vn -c:a aac -ar 16000 -ac 1 -b:a 16k -movflags +faststart'.split(' ')

/** How files of WebM and of Ogg begin. */
const foreign = ['\x1aE\xdf\xa3', 'OggS']

/** Makes AAC of what browsers record that cannot do so themselves: other phones expect it. */
export const voiceCodec = {
  /** Fetches the encoder while the person still speaks. */
  prepare() {
    open().then(closeLater, () => {})
  },

  isNeededFor(recording: Uint8Array): boolean {
    return foreign.includes(String.fromCharCode(...recording.subarray(0, 4)))
  },

  /** Nothing while the encoder is out of reach: it may have to be fetched. */
  toAac(recording: Blob): Promise<Blob | undefined> {
    return oneByOne(async () => {
      const ffmpeg = await open().catch((error) => AppLogger.warning(error, 'voiceCodec'))
      if (!ffmpeg) return undefined
      try {
        await ffmpeg.writeFile('recording', new Uint8Array(await recording.arrayBuffer()))
        const code = await ffmpeg.exec(['-i', 'recording', ...settings, 'voice.m4a'])
        if (code !== 0) throw new Error('The recording cannot be encoded')
        return new Blob([(await ffmpeg.readFile('voice.m4a')) as Uint8Array<ArrayBuffer>], { type: 'audio/mp4' })
      } finally {
        closeLater()
      }
    })
  },
}
