import { firstValueFrom, NEVER, switchMap, timer } from 'rxjs'
import { PagedListBloc, type PagedListOptions, type PageSource } from '@/core/bloc/PagedListBloc'
import { sameContent } from '@/core/bloc/sameContent'
import { useOwned } from '@/core/bloc/useBloc'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { useTableNews } from '@/im/useTableValue'

/** What stands in a table below an entry, or from its beginning on. */
type ReadPage<Entry> = (after: Entry | undefined, key: unknown) => Promise<Entry[]>

/** Its first page holds all that was shown: so a list that is read again stays as long as it was. */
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
      next = await this.readPage(entries.at(-1) ?? present.at(-1), key)
      entries.push(...next)
      looks++
      // A second look tells a short list at once that it has ended.
    } while (next.length > 0 && (entries.length < wanted || (isFirst && looks < 2)))
    this.key = key
    this.shown = [...present, ...entries]
    return { entries, hasMore: next.length > 0 }
  }
}

interface TableListOptions<Entry> extends PagedListOptions<Entry> {
  /** What is asked for, as the page's `loadKey`. */
  loadKey?: unknown
  /** Whether its part of the page is the one on screen. */
  isShown?: boolean
}

/**
 * The holder of a list over the phone's own tables, which are the truth: it reads again what it shows when something has
 * changed there. A list that comes as a whole answers nothing below its last entry.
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

/** For a table that is read as a whole. */
export const wholeTable =
  <Entry>(read: (key: unknown) => Promise<Entry[]>): ReadPage<Entry> =>
  async (after, key) =>
    after === undefined ? read(key) : []

/** In milliseconds. */
const patience = 5000

/** Whether the server has told all that it has for this phone, or cannot be reached. */
const isFilled = () =>
  firstValueFrom(
    ChatSocketChannel.state.pipe(
      switchMap((state) => {
        if (state === 'fetching') return NEVER
        return timer(state === 'up' ? 0 : patience)
      }),
    ),
  )

/** For what the server tells by itself: it fills the tables of a new phone, and until then nobody knows that there is nothing. */
export const whenFilled =
  <Entry>(readPage: ReadPage<Entry>): ReadPage<Entry> =>
  async (after, key) => {
    const entries = await readPage(after, key)
    if (after !== undefined || entries.length > 0 || ChatSocketChannel.state.value === 'up') return entries
    await isFilled()
    return readPage(after, key)
  }
