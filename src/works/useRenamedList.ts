import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { useProfileChange } from '@/models/useProfileChange'

/** After the signed-in user has changed the nickname, shows it on their own entries in a list. */
export function useRenamedList(list: PagedListBloc<FeedEntry>) {
  useProfileChange(({ username, nickname }) => {
    list.change((entries) => {
      const own = entries.filter((entry) => entry.username === username)
      for (const entry of own) entry.nickname = nickname
      return own.length > 0 ? entries : undefined
    })
  })
}
