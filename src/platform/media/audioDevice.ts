import { voiceCodec } from './voiceCodec'

/** Plain "audio/mp4" is not enough: some browsers say yes to it and put Opus into the file. */
const aac = 'audio/mp4;codecs=mp4a.40.2'
const spoken = { sampleRate: 16_000, channelCount: 1 }
const bitsPerSecond = 16_000
/** Samples that are searched for the loudest moment: some 0.7 s, the most that an `AnalyserNode` keeps. */
const heard = 32_768

export interface Recording {
  /** The loudest moment just now, in decibels from 0 to 90. */
  level(): number
  /** Closes the microphone. Returns AAC in an MP4 file, or a format that `voiceCodec` converts to it. */
  stop(): Promise<Blob>
}

let speaker: AudioContext | undefined
let users = 0

/** Starts the audio context, which runs as long as something uses it. Each call needs its `letSleep`. */
function wake(): AudioContext {
  speaker ??= new AudioContext()
  users++
  speaker.resume()
  return speaker
}

function letSleep() {
  if (--users === 0) speaker?.suspend()
}

export const audioDevice = {
  /** Browsers play no sound before the first touch. From then on the app may play at any time. */
  unlock() {
    const touch = () => {
      wake()
      letSleep()
    }
    window.addEventListener('pointerup', touch, { once: true })
  },

  get isUnlocked() {
    return speaker !== undefined
  },

  /** Plays a sound file from memory. Returns a function that stops it without calling `onEnd`. */
  async play(file: Blob, onEnd?: () => void): Promise<() => void> {
    const context = wake()
    try {
      const buffer = await context.decodeAudioData(await file.arrayBuffer())
      const source = new AudioBufferSourceNode(context, { buffer })
      source.connect(context.destination)
      let isStopped = false
      source.onended = () => {
        letSleep()
        if (!isStopped) onEnd?.()
      }
      source.start()
      return () => {
        isStopped = true
        source.stop()
      }
    } catch (error) {
      letSleep()
      throw error
    }
  },

  /** Has the browser ask the user for the microphone. Throws as `record` would. */
  async askMicrophone() {
    if (!MediaRecorder.isTypeSupported(aac)) voiceCodec.prepare()
    const stream = await window.navigator.mediaDevices.getUserMedia({ audio: spoken })
    for (const track of stream.getTracks()) track.stop()
  },

  /** Opens the microphone. Throws if there is none, or the user has refused it. */
  async record(): Promise<Recording> {
    const isAac = MediaRecorder.isTypeSupported(aac)
    if (!isAac) voiceCodec.prepare()
    const stream = await window.navigator.mediaDevices.getUserMedia({ audio: spoken })
    const context = wake()
    const close = () => {
      for (const track of stream.getTracks()) track.stop()
      letSleep()
    }
    try {
      const analyser = new AnalyserNode(context, { fftSize: heard })
      const microphone = context.createMediaStreamSource(stream)
      microphone.connect(analyser)
      const samples = new Float32Array(heard)

      const recorder = new MediaRecorder(stream, {
        mimeType: isAac ? aac : undefined,
        audioBitsPerSecond: bitsPerSecond,
      })
      const parts: Blob[] = []
      recorder.ondataavailable = ({ data }) => parts.push(data)
      const stopped = new Promise((resolve) => {
        recorder.onstop = resolve
      })
      recorder.start()
      return {
        level() {
          analyser.getFloatTimeDomainData(samples)
          const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
          return Math.min(Math.max(20 * Math.log10(peak * 32_767), 0), 90)
        },
        async stop() {
          if (recorder.state !== 'inactive') recorder.stop()
          await stopped
          microphone.disconnect()
          close()
          return new Blob(parts, { type: recorder.mimeType })
        },
      }
    } catch (error) {
      close()
      throw error
    }
  },
}
