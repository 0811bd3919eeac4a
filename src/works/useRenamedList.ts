import type { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useBlocListener } from '@/core/bloc/useBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { profileRefreshBloc } from '@/models/ProfileRefreshBloc'

/** The own entries of a list get the name that their writer has just given himself, and are drawn with his new face. */
export function useRenamedList(list: PagedListBloc<FeedEntry>) {
  useBlocListener(profileRefreshBloc, () => {
    const { username, nickname } = AppGlobals.currentUser ?? {}
    list.change((entries) => {
      const own = entries.filter((entry) => entry.username === username)
      for (const entry of own) entry.nickname = nickname
      return own.length > 0 ? entries : undefined
    })
  })
}
