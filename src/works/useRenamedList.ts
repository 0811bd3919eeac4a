import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { useProfileChange } from '@/models/useProfileChange'

/** The own entries of a list get the name that their writer has just given himself. */
export function useRenamedList(list: PagedListBloc<FeedEntry>) {
  useProfileChange(({ username, nickname }) => {
    list.change((entries) => {
      const own = entries.filter((entry) => entry.username === username)
      for (const entry of own) entry.nickname = nickname
      return own.length > 0 ? entries : undefined
    })
  })
}
