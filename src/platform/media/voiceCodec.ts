import type { FFmpeg } from '@ffmpeg/ffmpeg'
import { AppLogger } from '@/core/AppLogger'
import { inTurn } from '@/core/inTurn'

/** Milliseconds until an idle encoder is closed, as it takes much memory. */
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
  // Without these addresses, FFmpeg would download its files from another host.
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

/** Call it when the encoder has nothing to do. It may still be loading when the time is up. */
function closeLater() {
  clearTimeout(closing)
  closing = setTimeout(async () => {
    const open = encoder
    encoder = undefined
    ;(await open)?.terminate()
  }, rest)
}

/** One recording at a time: all of them have the same file name in the encoder. */
const oneByOne = inTurn(1)

const settings = '-vn -c:a aac -ar 16000 -ac 1 -b:a 16k -movflags +faststart'.split(' ')

/** How files of WebM and of Ogg begin. */
const foreign = ['\x1aE\xdf\xa3', 'OggS']

/** Converts recordings to AAC, which other phones expect, where the browser cannot record it itself. */
export const voiceCodec = {
  /** Loads the encoder while the user is still speaking. */
  prepare() {
    open().then(closeLater, () => {})
  },

  isNeededFor(recording: Uint8Array): boolean {
    return foreign.includes(String.fromCharCode(...recording.subarray(0, 4)))
  },

  /** Undefined if the encoder cannot be loaded, as when the phone is offline. */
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
