import { EntryDeletedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { rememberPlace } from '@/core/rememberPlace'
import { useEvent } from '@/core/useEvent'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { usePageKey } from '@/ui/visual/AppPageRoute'

/** Closes the page of an entry when the entry was deleted: its pictures are gone, too. */
export function useClosingWith({ id }: FeedEntry) {
  const isHere = rememberPlace(usePageKey())
  useEvent(EntryDeletedEvent, (gone) => {
    if (gone.id === id && isHere()) navigator.pop()
  })
}
