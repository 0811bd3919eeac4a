import { type ReactNode, useId } from 'react'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { TappableBox } from '@/ui/visual/TappableBox'
import { EntryPicture, EntryTags } from '@/works/FeedItemCard'
import { priceText } from '@/works/priceText'
import styles from './AdminWorksItem.module.css'

interface AdminWorksItemProps {
  entry: WorksItem | StoryItem
  onTap: () => void
  /** The author, in a list with several authors. */
  author?: ReactNode
  /** Left out: a tap on a tag opens its circle. */
  onTagTap?: () => void
}

/** A work or a story in the staff's lists. */
export function AdminWorksItem({ entry, onTap, author, onTagTap }: AdminWorksItemProps) {
  const titleId = useId()
  return (
    <TappableBox className={styles.item} labelId={titleId} onTap={onTap}>
      {author}
      <EntryPicture entry={entry} />
      {entry instanceof StoryItem && (
        <Text size={12} color={colors.tertiary}>
          {priceText(entry)}
        </Text>
      )}
      <h3 id={titleId}>
        <Text size={16} color={colors.dark} weight="medium" lines={2}>
          {entry.title}
        </Text>
      </h3>
      {!(entry instanceof StoryItem) && <EntryTags tags={entry.circles} onTap={onTagTap} />}
    </TappableBox>
  )
}
