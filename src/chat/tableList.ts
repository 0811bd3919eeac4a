import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { filter, firstValueFrom, merge, NEVER, switchMap, throttleTime, timer } from 'rxjs'
import { attempt } from '@/core/attempt'
import { PagedListBloc, type PagedListOptions, type PageSource } from '@/core/bloc/PagedListBloc'
import { sameContent } from '@/core/bloc/sameContent'
import { useOwned } from '@/core/bloc/useBloc'
import { ChatSocketChannel } from '@/im/ChatSocketChannel'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { databaseState } from '@/platform/database'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'

/** After days away, thousands of changes come within seconds. */
const pause = 200

const tableNews = merge(
  ChatSocketManager.changes,
  // The file may open late.
  databaseState.pipe(filter((state) => state === 'stored')),
)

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

/** Runs it when something has changed in the tables: in sight soon, else when that part of the page is seen again. */
function useTableNews(onNews: () => void, isShown = true) {
  const isSeen = useIsPageSeen() && isShown
  const isOutdated = useRef(false)

  const tell = useEffectEvent(() => {
    isOutdated.current = !isSeen
    if (isSeen) onNews()
  })
  useEffect(() => {
    const subscription = tableNews
      .pipe(throttleTime(pause, undefined, { leading: true, trailing: true }))
      .subscribe(() => tell())
    return () => subscription.unsubscribe()
  }, [])
  useEffect(() => {
    if (isSeen && isOutdated.current) tell()
  }, [isSeen])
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

/** Anything else that is read from the tables, and read again when they have changed. Nothing until it is there. */
export function useTableValue<Value>(read: () => Promise<Value>): Value | undefined {
  const [value, setValue] = useState<Value>()
  const readNow = useEffectEvent(async () => {
    const present = await attempt('useTableValue', read)
    if (present !== undefined) setValue(present)
  })
  useEffect(() => {
    readNow()
  }, [])
  useTableNews(() => readNow())
  return value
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
