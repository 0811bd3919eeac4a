import { EntryDeletedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { usePageKey } from '@/ui/visual/AppPageRoute'

/** The page of an entry closes when that has gone: there is nothing left but its pictures' places. */
export function useClosingWith({ id }: FeedEntry) {
  const isHere = rememberPlace(usePageKey())
  useEvent(EntryDeletedEvent, (gone) => {
    if (gone.id === id && isHere()) navigator.pop()
  })
}
