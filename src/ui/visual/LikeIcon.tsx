import { useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from './DebouncedTapArea'
import styles from './LikeIcon.module.css'

interface LikeIconProps {
  liked: boolean
  /** As the server writes it. */
  count?: string
  size?: number
  onTap: () => void
}

/** "328" or "1.2k"; empty for no likes. */
function likeCountText(count: string | undefined): string {
  const number = Number.parseInt(count ?? '', 10) || 0
  if (number <= 0) return ''
  return number > 999 ? `${(number / 1000).toFixed(1)}k` : String(number)
}

/** The heart of an entry with its count. It bursts when it turns from not liked to liked. */
export function LikeIcon({ liked, count, size = 21, onTap }: LikeIconProps) {
  const [before, setBefore] = useState({ liked, hasChanged: false })
  if (before.liked !== liked) setBefore({ liked, hasChanged: true })
  const bursts = liked && before.hasChanged
  const text = likeCountText(count)
  return (
    <DebouncedTapArea className={styles.like} data-small aria-pressed={liked} onTap={onTap}>
      <span className={styles.heart} style={{ width: rem(size), height: rem(size) }}>
        {bursts && <Burst />}
        <img
          className={bursts ? styles.jumping : undefined}
          src={liked ? AppImages.likeSelected : AppImages.like}
          alt="点赞"
        />
      </span>
      {text && (
        <span key={text} className={before.hasChanged && !text.endsWith('k') ? styles.rolling : undefined}>
          {text}
        </span>
      )}
    </DebouncedTapArea>
  )
}

const directions = [0, 1, 2, 3, 4, 5, 6]

/** A ring that opens, and sparks that fly off it. */
function Burst() {
  return (
    <svg className={styles.burst} viewBox="-30 -30 60 60" aria-hidden="true">
      <circle className={styles.ring} r="13" />
      {directions.map((direction) => (
        <g key={direction} transform={`rotate(${(direction * 360) / directions.length})`}>
          <circle className={styles.spark} r="2" />
          <circle className={styles.smallSpark} r="1.3" />
        </g>
      ))}
    </svg>
  )
}
