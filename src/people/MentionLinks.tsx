import type { FeedEntry } from '@/models/entries/FeedEntry'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { openUserHome } from './openUserHome'

/** Who is named in an entry. Each name leads to its page. */
export function MentionLinks({ entry: { mentionIds, mentionNames } }: { entry: FeedEntry }) {
  if (mentionIds.length === 0) return null
  return (
    <TappableSpanText
      items={mentionNames}
      prefix="@"
      gap
      color={colors.main}
      onTap={(name, index) => openUserHome(mentionIds[index], name)}
    />
  )
}
