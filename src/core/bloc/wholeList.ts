import type { PageSource } from './PagedListBloc'

/** For lists that the server sends as a whole: nothing comes after them. */
export const wholeList = <Entry>(fetch: () => Promise<Entry[] | undefined>): PageSource<Entry> => ({
  async fetchPage() {
    const entries = await fetch()
    return entries && { entries, hasMore: false }
  },
})
