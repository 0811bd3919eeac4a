import type { FeedEntry } from '@/models/entries/FeedEntry'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { openUserHome } from './openUserHome'

interface MentionLinksProps {
  entry: FeedEntry
  /** Opens the page of a user. */
  open?: typeof openUserHome
}

/** The users mentioned in an entry. A tap on a name opens the user's page. */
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
