import type { KeyboardEvent, PointerEvent } from 'react'
import { AppImages } from '@/ui/AppImages'
import styles from './StarRatingRow.module.css'

const places = [1, 2, 3, 4, 5]
/** In px of the design. */
const star = 30
const gap = 10
const rowWidth = 5 * star + 4 * gap

const within = (value: number) => Math.min(5, Math.max(1, value))

interface StarRatingRowProps {
  /** From 0 to 5. A fraction fills a part of its star. */
  value?: number
  /** Gets the number of stars up to the finger. Without it, the row is read-only. */
  onChanged?: (value: number) => void
}

export function StarRatingRow({ value = 0, onChanged }: StarRatingRowProps) {
  const full = Math.floor(value)
  const filled = full * (star + gap) + (value - full) * star
  const stars = (
    <>
      <Stars image={AppImages.starNomal} />
      <div className={styles.filled} style={{ clipPath: `inset(0 ${100 - (filled / rowWidth) * 100}% 0 0)` }}>
        <Stars image={AppImages.starSelected} />
      </div>
    </>
  )
  if (!onChanged) {
    return (
      <div className={styles.row} role="img" aria-label={`${value}星`}>
        {stars}
      </div>
    )
  }

  // Not `<input type="range">`: on iPhones it ignores a tap beside its knob.
  const choose = (chosen: number) => chosen !== value && onChanged(chosen)
  const follow = (event: PointerEvent<HTMLElement>) => {
    if (!event.currentTarget.hasPointerCapture(event.pointerId)) return
    const { left, width } = event.currentTarget.getBoundingClientRect()
    const position = ((event.clientX - left) / width) * rowWidth
    choose(within(Math.ceil(position / (star + gap))))
  }
  const step = (event: KeyboardEvent) => {
    if (event.key === 'ArrowRight') choose(within(full + 1))
    if (event.key === 'ArrowLeft') choose(within(full - 1))
  }
  return (
    <div
      className={styles.row}
      role="slider"
      tabIndex={0}
      aria-label="评分"
      aria-valuemin={0}
      aria-valuemax={5}
      aria-valuenow={value}
      data-small
      onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
      onPointerMove={follow}
      onPointerUp={follow}
      onKeyDown={step}
    >
      {stars}
    </div>
  )
}

function Stars({ image }: { image: string }) {
  return places.map((place) => <img key={place} src={image} alt="" draggable={false} />)
}

/** The outline of a star 12 px wide. */
const outline = Array.from({ length: 10 }, (_, corner) => {
  const angle = (corner * Math.PI) / 5
  const reach = corner % 2 === 0 ? 6 : 2.5
  return `${(6 + reach * Math.sin(angle)).toFixed(2)},${(6 - reach * Math.cos(angle)).toFixed(2)}`
}).join(' ')

/** Small stars beside the grade of a series. */
export function StarRatingPainter({ count }: { count: number }) {
  return (
    <span className={styles.small} aria-hidden="true">
      {places.slice(0, count).map((place) => (
        <svg key={place} viewBox="0 0 12 12" role="presentation">
          <polygon points={outline} />
        </svg>
      ))}
    </span>
  )
}
