import type { FeedEntry } from '@/models/entries/FeedEntry'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { openUserHome } from './openUserHome'

interface MentionLinksProps {
  entry: FeedEntry
  /** Opens the page of a user. */
  open?: typeof openUserHome
}

/** Who is named in an entry. Each name leads to its page. */
export function MentionLinks({ entry: { mentionIds, mentionNames }, open = openUserHome }: MentionLinksProps) {
  if (mentionIds.length === 0) return null
  return (
    <TappableSpanText
      items={mentionNames}
      prefix="@"
      gap
      color={colors.main}
      onTap={(name, index) => open(mentionIds[index], name)}
    />
  )
}
