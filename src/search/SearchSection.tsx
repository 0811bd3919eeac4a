import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { RowTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SearchSection.module.css'
import type { SearchWord } from './useSuggestions'

interface SearchSectionProps {
  title: string
  words?: readonly SearchWord[]
  onTap?: (word: string) => void
  /** For recent searches, which the user can clear. */
  onClear?: () => void
  /** Many words scroll in a box of their own, so that what stands below stays visible. */
  scrolls?: boolean
}

/** A heading on a search page, and below it words that can be tapped instead of typed. */
export function SearchSection({ title, words = [], onTap, onClear, scrolls }: SearchSectionProps) {
  return (
    <section>
      <RowTile
        className={styles.row}
        middle={<h2 className={styles.heading}>{title}</h2>}
        trailing={
          onClear && (
            <DebouncedTapArea data-small className={styles.clear} aria-label={`清空${title}`} onTap={onClear}>
              <img src={AppImages.searchDelete} alt="" />
            </DebouncedTapArea>
          )
        }
      />
      <div className={scrolls ? styles.scrolling : undefined}>
        {words.map(({ word, note }) => (
          <RowTile
            key={`${word} ${note}`}
            className={styles.word}
            middle={
              <Text size={16} lines={1}>
                {word}
              </Text>
            }
            trailing={
              note && (
                <Text size={12} color={colors.tertiary} weight="light" lines={1} className={styles.note}>
                  {note}
                </Text>
              )
            }
            onTap={() => onTap?.(word)}
          />
        ))}
      </div>
    </section>
  )
}
