import { BehaviorSubject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { audioDevice, type Recording } from '@/platform/media/audioDevice'
import { showToast } from '@/platform/showToast'

const levelInterval = 800

export interface VoiceRecording {
  /** In the format of this browser. `ChatOutbox` converts it to one that all phones can play. */
  recording: Uint8Array
  seconds: number
}

interface Running extends Recording {
  startedAt: number
  levels: ReturnType<typeof setInterval>
}

/** Set before the microphone is open: that takes a while, and the user may release the button earlier. */
let running: Promise<Running> | undefined
let levelListener: ((level: number) => void) | undefined
let stopPlaying: (() => void) | undefined
/** Counts up with each request to play or stop: a sound that was requested before is not played any more. */
let latestRequest = 0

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

/** Records and plays voice messages, never both at a time. */
export const AudioRecorderManager = {
  /** Called once, after the launch. */
  init: audioDevice.unlock,

  /** The id of the voice message that is heard, or about to be. */
  playing: new BehaviorSubject<string | undefined>(undefined),

  /** The listener gets the user's loudness in decibels, from 0 to 90. */
  setLevelListener(listener: (level: number) => void) {
    levelListener = listener
  },

  /** Asks for the microphone before it is needed. False: there is none, or the user refuses it. */
  async askMicrophone(): Promise<boolean> {
    try {
      await audioDevice.askMicrophone()
      return true
    } catch (error) {
      AppLogger.warning(error, 'askMicrophone')
      return false
    }
  },

  /** False: there is no microphone, or the user has refused it. */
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

  /** Undefined if there was no recording, or it has failed. */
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
    const request = latestRequest
    const end = () => {
      if (request === latestRequest) AudioRecorderManager.stopPlayer()
    }
    try {
      await AudioRecorderManager.stopRecorder()
      const bytes = await ChatBlobDao.loadMedia(msgid, { thumbnail: false })
      if (!bytes) throw new Error('The recording no longer exists')
      if (request !== latestRequest) return
      const stop = await audioDevice.play(new Blob([bytes as Uint8Array<ArrayBuffer>]), end)
      if (request === latestRequest) stopPlaying = stop
      else stop()
    } catch (error) {
      AppLogger.warning(error, 'playVoiceMessage')
      if (request === latestRequest) showToast('语音无法播放')
      end()
    }
  },

  stopPlayer() {
    latestRequest++
    stopPlaying?.()
    stopPlaying = undefined
    AudioRecorderManager.playing.next(undefined)
  },

  playSendSound: () => playSound('send'),
  playReceiveSound: () => playSound('receive'),
}
