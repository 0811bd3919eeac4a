/*
 * Draws a play button and a progress bar from the video element itself, whose state is not copied
 * into React. Media events call `redraw`, and each render reads `paused`, `currentTime` and
 * `buffered` afresh. Only the button's visibility is React state, changed by playing, pausing,
 * taps beside the button and a timer.
 */
import { useEffect, useRef, useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { useRedraw } from '@/core/useRedraw'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './VideoPlayOverlay.module.css'

const buttonTime = 3000
/**
 * Whatever the render reads from the video must have its event here, or the drawing goes stale.
 */
const changes = ['play', 'pause', 'ended', 'timeupdate', 'progress', 'seeked', 'durationchange']

/** How far the video has been fetched without a gap from where it plays. */
function bufferedTo({ buffered, currentTime }: HTMLVideoElement): number {
  // With 0–10 and 30–40 seconds fetched, playing at 32 gives 40. At 20, in the gap, the result is
  // 20 itself.
  for (let part = 0; part < buffered.length; part++) {
    if (buffered.start(part) <= currentTime && buffered.end(part) >= currentTime) return buffered.end(part)
  }
  return currentTime
}

/** A button and a thin bar over a video. The button goes while the video plays, and comes back for a moment at a tap. */
export function VideoPlayOverlay({ video }: { video: HTMLVideoElement }) {
  const redraw = useRedraw()
  const [isButtonShown, setIsButtonShown] = useState(true)
  const hiding = useRef<ReturnType<typeof setTimeout>>(undefined)

  useEffect(() => {
    // One abort removes all the listeners together.
    const leave = new AbortController()
    const { signal } = leave
    for (const change of changes) video.addEventListener(change, redraw, { signal })
    video.addEventListener('play', () => setIsButtonShown(false), { signal })
    video.addEventListener('pause', () => setIsButtonShown(true), { signal })
    return () => {
      leave.abort()
      clearTimeout(hiding.current)
    }
  }, [video, redraw])

  const toggle = () => {
    if (video.paused) video.play().catch((error) => AppLogger.warning(error, 'VideoPlayOverlay'))
    else video.pause()
  }
  const tapBeside = () => {
    if (video.paused) return
    clearTimeout(hiding.current)
    setIsButtonShown(!isButtonShown)
    // `isButtonShown` is still the value from before the tap, so the timer starts only when the
    // button has just appeared. It asks for `paused` when it fires, and the button stays if the
    // video has stopped by then.
    if (!isButtonShown) hiding.current = setTimeout(() => setIsButtonShown(video.paused), buttonTime)
  }
  // Before the duration is known it is NaN, and `|| 0` makes that "0%". At 15 of 60 seconds the
  // share is "25%".
  const share = (time: number) => `${(100 * time) / video.duration || 0}%`
  return (
    <>
      <DebouncedTapArea aria-label="播放控制" className={styles.area} onTap={tapBeside} />
      {isButtonShown && (
        <DebouncedTapArea aria-label={video.paused ? '播放' : '暂停'} className={styles.button} onTap={toggle}>
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path d="M12 2a10 10 0 1 0 0 20 10 10 0 0 0 0-20Z" />
            <path className={styles.sign} d={video.paused ? 'm10 7.5 6 4.5-6 4.5Z' : 'M9 8h2v8H9Zm4 0h2v8h-2Z'} />
          </svg>
        </DebouncedTapArea>
      )}
      <div className={styles.bar}>
        <span className={styles.buffered} style={{ width: share(bufferedTo(video)) }} />
        <span className={styles.played} style={{ width: share(video.currentTime) }} />
      </div>
    </>
  )
}
