import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { audioDevice, type Recording } from '@/platform/media/audioDevice'
import { showToast } from '@/platform/showToast'

const levelInterval = 800

/** What was spoken. */
export interface VoiceRecording {
  /** As this phone records: `ChatOutbox` makes of it what others can hear. */
  recording: Uint8Array
  seconds: number
}

interface Running extends Recording {
  startedAt: number
  levels: ReturnType<typeof setInterval>
}

/** From the first moment on: the microphone takes a while to open, and the person may let go before. */
let running: Promise<Running> | undefined
let levelListener: ((level: number) => void) | undefined
let stopPlaying: (() => void) | undefined
/** Counts the wishes to play: only the last one is played. */
let lastWish = 0

async function begin(): Promise<Running> {
  const recording = await audioDevice.record()
  const levels = setInterval(() => levelListener?.(recording.level()), levelInterval)
  return { ...recording, levels, startedAt: performance.now() }
}

const sounds = new Map<string, Promise<Blob>>()

async function playSound(name: 'send' | 'receive') {
  if (!audioDevice.isUnlocked) return
  const fetching = sounds.get(name) ?? fetch(`/assets/audio/${name}.wav`).then((reply) => reply.blob())
  sounds.set(name, fetching)
  try {
    await audioDevice.play(await fetching)
  } catch (error) {
    sounds.delete(name)
    AppLogger.warning(error, 'playSound')
  }
}

/** The one voice of the app: it records or plays, never both. */
export const AudioRecorderManager = {
  /** Called once, after the launch. */
  init: audioDevice.unlock,

  /** The id of the voice message that is heard, or about to be. */
  playing: new BehaviorSubject<string | undefined>(undefined),

  /** Hears how loud the person speaks, from 0 to 90. */
  setLevelListener(listener: (level: number) => void) {
    levelListener = listener
  },

  /** Asks for the microphone before it is needed. False: there is none, or the person refuses it. */
  async askMicrophone(): Promise<boolean> {
    try {
      await audioDevice.askMicrophone()
      return true
    } catch (error) {
      AppLogger.warning(error, 'askMicrophone')
      return false
    }
  },

  /** False: there is no microphone, or the person has refused it. */
  async startRecorder(): Promise<boolean> {
    if (running) return true
    AudioRecorderManager.stopPlayer()
    const beginning = begin()
    running = beginning
    try {
      await beginning
      return true
    } catch (error) {
      AppLogger.warning(error, 'startRecorder')
      if (running === beginning) running = undefined
      return false
    }
  },

  /** Nothing when there was no recording, or it has failed. */
  async stopRecorder(): Promise<VoiceRecording | undefined> {
    const stopping = running
    running = undefined
    try {
      const recording = await stopping
      if (!recording) return undefined
      clearInterval(recording.levels)
      const seconds = (performance.now() - recording.startedAt) / 1000
      const file = await recording.stop()
      return { recording: new Uint8Array(await file.arrayBuffer()), seconds }
    } catch (error) {
      AppLogger.warning(error, 'stopRecorder')
      return undefined
    }
  },

  /** Plays the voice message with this id. */
  async playVoiceMessage(msgid: string) {
    AudioRecorderManager.stopPlayer()
    AudioRecorderManager.playing.next(msgid)
    const wish = lastWish
    const end = () => {
      if (wish === lastWish) AudioRecorderManager.stopPlayer()
    }
    try {
      await AudioRecorderManager.stopRecorder()
      const bytes = await ChatBlobDao.loadMedia(msgid, { thumbnail: false })
      if (!bytes) throw new Error('The recording has gone')
      if (wish !== lastWish) return
      const stop = await audioDevice.play(new Blob([bytes as Uint8Array<ArrayBuffer>]), end)
      if (wish === lastWish) stopPlaying = stop
      else stop()
    } catch (error) {
      AppLogger.warning(error, 'playVoiceMessage')
      if (wish === lastWish) showToast('语音无法播放')
      end()
    }
  },

  stopPlayer() {
    lastWish++
    stopPlaying?.()
    stopPlaying = undefined
    AudioRecorderManager.playing.next(undefined)
  },

  playSendSound: () => playSound('send'),
  playReceiveSound: () => playSound('receive'),
}
