import type { ReactNode } from 'react'
import { colors } from '@/ui/colors'
import { rem } from '@/ui/rem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { RowLine } from './RowLine'
import styles from './TitleSubtitleText.module.css'

interface TitleSubtitleTextProps {
  title?: ReactNode
  caption?: ReactNode
  /** Between the two, in px of the design. */
  gap?: number
  onTap?: () => void
}

/** A title over its caption, centred: a counter, an entry of a menu. */
export function TitleSubtitleText({ title, caption, gap = 0, onTap }: TitleSubtitleTextProps) {
  return (
    <DebouncedTapArea className={styles.texts} style={{ gap: rem(gap) }} data-small disabled={!onTap} onTap={onTap}>
      <RowLine size={18} color={colors.text}>
        {title}
      </RowLine>
      <RowLine size={11} color={colors.secondary}>
        {caption}
      </RowLine>
    </DebouncedTapArea>
  )
}
