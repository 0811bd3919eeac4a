import { Fragment } from 'react'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { useDebouncedTap } from '@/ui/visual/DebouncedTapArea'
import styles from './TappableSpanText.module.css'

interface TappableSpanTextProps {
  items: readonly string[]
  /** Shown before each item: "#" for topics, "@" for people. */
  prefix?: string
  /** Adds two blanks after each item. */
  gap?: boolean
  size?: number
  color?: string
  /** One for each item; the last holds for those after it. */
  itemColors?: readonly string[]
  onTap?: (item: string, index: number) => void
}

/** Words that run on as one text, each with a tap of its own. */
export function TappableSpanText(props: TappableSpanTextProps) {
  const { items, prefix = '', gap = false, size = 14, color = colors.secondary, itemColors = [], onTap } = props
  const tap = useDebouncedTap(onTap)
  return (
    <Text size={size} color={color} className={onTap && styles.tappable}>
      {items.map((item, index) => {
        const style = { color: itemColors[index] ?? itemColors.at(-1) }
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a word may come twice
          <Fragment key={index}>
            {onTap ? (
              <button type="button" data-small style={style} onClick={() => tap(item, index)}>
                {prefix + item}
              </button>
            ) : (
              <span style={style}>{prefix + item}</span>
            )}
            {gap && '  '}
          </Fragment>
        )
      })}
    </Text>
  )
}
