import type { ComponentProps } from 'react'
import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import { hasImages } from '@/models/decodeRecord'
import { DynamicPost } from '@/models/entries/DynamicPost'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { openUserHome, showUserHome } from '@/people/openUserHome'
import { useFollowedList } from '@/people/useFollowedList'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { FeedItemCard, isOpenToGuests } from './FeedItemCard'
import { useCountedList } from './useCounts'
import { useRenamedList } from './useRenamedList'

/** For state holders of lists with several kinds of entries. */
export const entryListOptions = {
  idOf: (entry: FeedEntry) => entry.id,
  /** Short posts and entries without a picture have no card. */
  keep: (entry: FeedEntry) => hasImages(entry) && !(entry instanceof DynamicPost),
}

interface EntryListProps extends Omit<ComponentProps<typeof RefreshListPage<FeedEntry>>, 'buildItem'> {
  bloc: PagedListBloc<FeedEntry>
  /** The list is on the page of its author, so names and avatars open nothing. */
  areOfOneAuthor?: boolean
  /** The same for all entries: their own records may lack it. */
  common?: Pick<FeedEntry, 'photo' | 'do_focus'>
}

const stay = () => {}

/** A list of entries of all kinds, each on its card. It follows likes, follows and deletions from other pages. */
export function EntryList({ bloc, areOfOneAuthor = false, common, ...list }: EntryListProps) {
  useFollowedList(bloc)
  useCountedList(bloc)
  useRenamedList(bloc)
  useEvent(EntryDeletedEvent, ({ id }) =>
    bloc.change((entries) => {
      const left = entries.filter((entry) => entry.id !== id)
      return left.length < entries.length ? left : undefined
    }),
  )
  return (
    <RefreshListPage
      {...list}
      bloc={bloc}
      buildItem={(entry: FeedEntry) => (
        <FeedItemCard
          model={Object.assign(entry, common)}
          onAvatarTap={areOfOneAuthor ? stay : isOpenToGuests(entry) ? showUserHome : openUserHome}
          onDeleted={() => eventBus.fire(new EntryDeletedEvent(entry.id))}
        />
      )}
    />
  )
}
