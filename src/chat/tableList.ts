import { PagedListBloc, type PagedListOptions, type PageSource } from '@/core/bloc/PagedListBloc'
import { sameContent } from '@/core/bloc/sameContent'
import { useOwned } from '@/core/bloc/useBloc'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { OfflineWindow } from '@/im/OfflineWindow'
import { useTableNews } from '@/im/useTableValue'

/** In milliseconds: how long to wait for the server, if the phone has fetched its chats before, and for the first time. */
const patience = 5000
const firstPatience = 20_000

/**
 * Reads a table that the server fills. While the phone still connects, an empty one may only mean that nothing was fetched yet: so
 * it is read again then. Fails on a new phone that gets no connection, which cannot tell.
 */
export async function readFilled<Row>(read: () => Promise<Row[]>): Promise<Row[]> {
  const rows = await read()
  const { state } = ChatSocketChannel
  const hasFetched = OfflineWindow.hasBegun()
  if (rows.length > 0 || state.value === 'up' || (state.value === 'closed' && hasFetched)) return rows
  // The next attempt may be minutes away, and the user may just have tapped 重新加载~.
  if (state.value === 'closed') ChatSocketManager.wantLine()
  try {
    await ChatSocketChannel.whenUp(hasFetched ? patience : firstPatience)
  } catch (error) {
    // The first fetch may take minutes.
    if (!hasFetched && state.value === 'fetching') return readFilled(read)
    if (!hasFetched) throw error
  }
  return read()
}

/** Reads a page of a table: after an entry, or from the beginning. */
type ReadPage<Entry> = (after: Entry | undefined, key: unknown) => Promise<Entry[]>

/**
 * Pages of a table. When a list is read again, its first page holds as many entries as were shown before, so that the list does
 * not shrink.
 */
class TableSource<Entry> implements PageSource<Entry> {
  private key: unknown
  private shown: Entry[] = []

  constructor(private readonly readPage: ReadPage<Entry>) {}

  async fetchPage(_path: string, page: number, key: unknown) {
    const isFirst = page === 1
    const present = isFirst ? [] : this.shown
    const wanted = isFirst && sameContent([key], [this.key]) ? this.shown.length : 0
    const entries: Entry[] = []
    let next: Entry[]
    let looks = 0
    do {
      const last = entries.at(-1) ?? present.at(-1)
      const read = () => this.readPage(last, key)
      next = await (last ? read() : readFilled(read))
      entries.push(...next)
      looks++
      // A second read finds out at once whether a short list has ended.
    } while (next.length > 0 && (entries.length < wanted || (isFirst && looks < 2)))
    this.key = key
    this.shown = [...present, ...entries]
    return { entries, hasMore: next.length > 0 }
  }
}

interface TableListOptions<Entry> extends PagedListOptions<Entry> {
  /** The same as the page's `loadKey`. */
  loadKey?: unknown
  /** Whether its part of the page is the one on screen. */
  isShown?: boolean
}

/**
 * The holder of a list from the phone's own tables. It reads the shown entries again whenever the tables have changed. After the
 * last entry `readPage` returns nothing: `wholeTable` sees to that for a list without pages.
 *
 *     const bloc = useTableList((after) => InteractionNoticeDao.listLikes(after), { idOf: ({ msgid }) => msgid })
 *     <RefreshListPage bloc={bloc} buildItem={(like) => <LikeRow like={like} />} />
 */
export function useTableList<Entry>(readPage: ReadPage<Entry>, options: TableListOptions<Entry>): PagedListBloc<Entry> {
  const { loadKey, isShown } = options
  const bloc = useOwned(
    () => new PagedListBloc(new TableSource(readPage), '', { keepsRows: !options.arrange, ...options }),
  )
  useTableNews(() => bloc.load(loadKey), isShown)
  return bloc
}

/** For a list that is read as a whole, without pages. */
export const wholeTable =
  <Entry>(read: (key: unknown) => Promise<Entry[]>): ReadPage<Entry> =>
  async (after, key) =>
    after === undefined ? read(key) : []
