import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { AudioRecorderManager, type VoiceRecording } from '@/media/capture/AudioRecorderManager'
import { showToast } from '@/platform/showToast'
import { whyMissing } from '@/platform/whyMissing'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import styles from './VoiceRecordButton.module.css'

export const noMicrophone = whyMissing('无法录音，请检查麦克风权限')

/** In milliseconds: a shorter press is only a tap, and sends nothing. */
const shortest = 500
/** In seconds: if the microphone opens late, a shorter recording may have no sound in it, and no phone could play it. */
const leastRecorded = 0.2
/** In pixels above the place where the press began: releasing the finger further up cancels. */
const cancelDistance = 100
/** Decibels for each bar of the indicator. */
const step = 23

/** Where and when the press began. `timeStamp` is the event's own time, because a busy phone handles events late. */
type Press = Pick<PointerEvent, 'clientY' | 'timeStamp'>

const isFarAbove = (press: Press, { clientY }: PointerEvent) => press.clientY - clientY > cancelDistance

/** Records while it is pressed, then hands over the recording, unless the finger has slid up. */
export function VoiceRecordButton({ onSpoken }: { onSpoken: (voice: VoiceRecording) => void }) {
  const press = useRef<Press>(undefined)
  const [isHeld, setHeld] = useState(false)
  const [isCancelling, setCancelling] = useState(false)
  const isSeen = useIsPageSeen()

  const begin = async (event: PointerEvent) => {
    if (!event.isPrimary || event.button !== 0) return
    // It goes on wherever the finger slides.
    event.currentTarget.setPointerCapture(event.pointerId)
    const mine = { clientY: event.clientY, timeStamp: event.timeStamp }
    press.current = mine
    setHeld(true)
    setCancelling(false)
    const hasBegun = await AudioRecorderManager.startRecorder()
    if (hasBegun || press.current !== mine) return
    end(false)
    showToast(noMicrophone)
  }

  const move = (event: PointerEvent) => {
    if (press.current) setCancelling(isFarAbove(press.current, event))
  }

  const release = (event: PointerEvent) => {
    const begun = press.current
    if (begun) end(event.timeStamp - begun.timeStamp >= shortest && !isFarAbove(begun, event))
  }

  const end = async (isWanted: boolean) => {
    if (!press.current) return
    press.current = undefined
    setHeld(false)
    const voice = await AudioRecorderManager.stopRecorder()
    if (!isWanted) return
    if (!voice) showToast(noMicrophone)
    else if (voice.seconds < leastRecorded) showToast('没有录到声音，请重试')
    else onSpoken(voice)
  }

  /** The press was interrupted: by a call, another page or another app. */
  const breakOff = useEffectEvent(() => end(false))
  useEffect(() => {
    if (!isSeen) breakOff()
    return () => void breakOff()
  }, [isSeen])

  return (
    <>
      <button
        type="button"
        className={styles.button}
        data-held={isHeld || undefined}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={release}
        onPointerCancel={() => end(false)}
        onContextMenu={(event) => event.preventDefault()}
      >
        {isHeld ? '松开 结束' : '按住 说话'}
      </button>
      {isHeld && <RecordingSign isCancelling={isCancelling} />}
    </>
  )
}

/** Covers the page, and shows how loud the user speaks, and how to cancel. */
function RecordingSign({ isCancelling }: { isCancelling: boolean }) {
  const [level, setLevel] = useState(1)
  useEffect(() => AudioRecorderManager.setLevelListener((loudness) => setLevel(Math.ceil(loudness / step))), [])
  return (
    <div className={styles.cover}>
      <div className={styles.sign} role="status">
        <VoiceRecordIndicatorPainter level={level} />
        {isCancelling ? '松开手指,取消发送' : '手指上滑,取消发送'}
      </div>
    </div>
  )
}

/** A microphone, and more bars beside it the louder it is. */
function VoiceRecordIndicatorPainter({ level }: { level: number }) {
  const bars = Array.from({ length: Math.max(1, level) }, (_, bar) => `M65.8 ${88.2 - 12 * bar}h${13.2 + 2.1 * bar}`)
  return (
    <svg viewBox="0 0 100 100" aria-hidden="true">
      <rect x="15.8" y="7.9" width="34.2" height="63.2" rx="17.1" />
      <path d={`M10.5 42.1v13.2a22.4 22.4 0 0 0 44.8 0V42.1M32.9 77.6v10.6M15.8 88.2H50${bars.join('')}`} />
    </svg>
  )
}
