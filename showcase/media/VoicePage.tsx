/*
 * Records voice while a button is held down and keeps the recordings in a list to play back.
 * Pressing starts the shared recorder, which reports the loudness to the meter, and letting go
 * stops it and appends the result. Nothing is stored or sent: the recordings are gone when the
 * page closes.
 */
import { useEffect, useState } from 'react'
import { AudioRecorderManager, type VoiceRecording } from '@/media/capture/AudioRecorderManager'
import { audioDevice } from '@/platform/media/audioDevice'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './forms.module.css'

/**
 * The cast only satisfies the type of Blob and changes nothing in the bytes.
 */
const play = ({ recording }: VoiceRecording) => audioDevice.play(new Blob([recording as Uint8Array<ArrayBuffer>]))

/** Records as long as a finger rests on the button. */
export function VoicePage() {
  const [level, setLevel] = useState(0)
  // Labels round up: 2.3 seconds and 1500 bytes read as 3″ and 2 KB.
  const [voices, setVoices] = useState<VoiceRecording[]>([])
  useEffect(() => AudioRecorderManager.setLevelListener(setLevel), [])
  // Serves both release and cancel, so a touch taken over by the system also ends the recording.
  // The meter goes back to zero, and a recorder that returns nothing leaves the list as it was.
  const end = async () => {
    const voice = await AudioRecorderManager.stopRecorder()
    setLevel(0)
    if (voice) setVoices((before) => [...before, voice])
  }
  // The button suppresses the context menu, which a long press would otherwise open in the middle
  // of a recording.
  return (
    <PageScaffold
      bar={<CommonAppBar title="语音" />}
      bottom={
        <button
          type="button"
          className={styles.talk}
          onPointerDown={() => AudioRecorderManager.startRecorder()}
          onPointerUp={end}
          onPointerCancel={end}
          onContextMenu={(event) => event.preventDefault()}
        >
          按住 说话
        </button>
      }
      scrolls
    >
      <div className={styles.form}>
        <meter max={90} value={level} aria-label="音量" />
        {voices.map((voice, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they only grow
          <StyledButton key={place} outlined onTap={() => play(voice)}>
            {`${Math.ceil(voice.seconds)}″ · ${Math.ceil(voice.recording.length / 1024)} KB`}
          </StyledButton>
        ))}
      </div>
    </PageScaffold>
  )
}
