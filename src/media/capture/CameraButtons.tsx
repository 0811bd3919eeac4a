/*
 * Draws the controls that lie over a camera's picture. They hold no state: a tap goes to the
 * caller's `onTap`, and the caller's `className` is added to the button's own style, for instance
 * to place it. The shutter is a plain button, while the others go through `DebouncedTapArea`.
 */
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './CameraButtons.module.css'

interface CameraButtonProps {
  onTap: () => void
  className: string | undefined
}

interface ArrowButtonProps extends CameraButtonProps {
  label: string
  direction: 'down' | 'left'
}

/** A white disc with an arrow. */
export function ArrowButton({ label, direction, onTap, className }: ArrowButtonProps) {
  // The origin is the middle of the disc: the arrow down runs from (-6, -3) through (0, 3) to (6,
  // -3).
  return (
    <DebouncedTapArea aria-label={label} data-small className={`${styles.arrow} ${className}`} onTap={onTap}>
      <svg viewBox="-15 -15 30 30" aria-hidden="true">
        <path d={direction === 'down' ? 'm-6-3 6 6 6-6' : 'm3-6-6 6 6 6'} />
      </svg>
    </DebouncedTapArea>
  )
}

/** Not debounced like other buttons: the next moment may give the better photo. */
export function ShutterButton({ onTap, className }: CameraButtonProps) {
  // Each click reaches `onTap`, so the caller has to ignore those that come while a photo is being
  // taken.
  return <button type="button" aria-label="拍照" className={`${styles.shutter} ${className}`} onClick={onTap} />
}

export function SwitchCameraButton({ onTap, className }: CameraButtonProps) {
  return (
    <DebouncedTapArea aria-label="切换摄像头" data-small className={`${styles.switch} ${className}`} onTap={onTap}>
      <svg viewBox="0 0 35 26.25" aria-hidden="true">
        <path d="M2 5.25h6.6L11.7 0h11.6l3.1 5.25H33a2 2 0 0 1 2 2v17a2 2 0 0 1-2 2H2a2 2 0 0 1-2-2v-17a2 2 0 0 1 2-2Z" />
        <path
          className={styles.arrows}
          d="M10.5 15.75a7 7 0 0 1 13.66-2.16m-.5-4.5.5 4.5-3.7-2M24.5 15.75a7 7 0 0 1-13.66 2.16m1 4.5-1-4.5 3.7 2"
        />
      </svg>
    </DebouncedTapArea>
  )
}
