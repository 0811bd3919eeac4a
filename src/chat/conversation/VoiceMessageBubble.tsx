import { useSubject } from '@/core/useSubject'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import type { ChatMessage } from '@/models/ChatMessage'
import { rem } from '@/ui/rem'
import styles from './VoiceMessageBubble.module.css'

/** In seconds: the bubble of a longer recording gets no wider. */
const widest = 59

interface VoiceMessageBubbleProps {
  message: ChatMessage
  isMine: boolean
}

/** A recording, the longer the wider. A tap plays it, the next one stops it. */
export function VoiceMessageBubble({ message, isMine }: VoiceMessageBubbleProps) {
  const { msgid = '', other1 } = message
  const seconds = Number(other1) || 0
  const isPlaying = useSubject(AudioRecorderManager.playing, (playing) => playing === msgid)
  const toggle = () => (isPlaying ? AudioRecorderManager.stopPlayer() : AudioRecorderManager.playVoiceMessage(msgid))
  return (
    <button
      type="button"
      className={isMine ? styles.mine : styles.theirs}
      style={{ width: rem(60 + (175 * Math.min(seconds, widest)) / widest) }}
      aria-label={`语音${seconds}秒`}
      aria-pressed={isPlaying}
      onClick={toggle}
    >
      <VoiceWavePainter />
      {seconds}"
    </button>
  )
}

/** A dot and three waves. They run while it plays. */
const VoiceWavePainter = () => (
  <svg viewBox="-2 -11 14 22" aria-hidden="true">
    <path d="M.7-.7a1 1 0 0 1 0 1.4" />
    <path d="M2.1-2.1a3 3 0 0 1 0 4.2" />
    <path d="M5.35-5.35a7.57 7.57 0 0 1 0 10.7" />
    <path d="M8.75-8.75a12.37 12.37 0 0 1 0 17.5" />
  </svg>
)
