import { isValidElement, type ReactNode } from 'react'
import { colors } from '@/ui/colors'
import { rem } from '@/ui/rem'
import { Text, type TextProps } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './TitleSubtitleText.module.css'

/** A line of a row: a text gets the given look, another view brings its own. */
export function RowLine({ children, ...look }: TextProps) {
  if (isValidElement(children)) return children
  return (
    <Text lines={1} {...look}>
      {children}
    </Text>
  )
}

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

interface IconCountLabelProps {
  icon: string
  /** What the icon means. */
  label: string
  /** As the server writes it; "0" is not shown. */
  count?: string
  onTap?: () => void
}

/** The comments or shares of an entry. */
export function IconCountLabel({ icon, label, count, onTap }: IconCountLabelProps) {
  return (
    <DebouncedTapArea className={styles.count} data-small onTap={onTap}>
      <img src={icon} alt={label} />
      {count !== '0' && count}
    </DebouncedTapArea>
  )
}
