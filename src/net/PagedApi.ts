import type { ListPage, PageSource } from '@/core/bloc/PagedListBloc'
import { decodeList, type FieldReader, holdsNothing } from '@/models/decodeRecord'
import { ApiClient, type ApiResponse } from './ApiClient'

/** The part of a list that a request asks for. */
interface ListWindow {
  range_begin: number
  range_end: number
}

/** 0–20, 20–40 … */
const wholeWindow = (page: number, size: number): ListWindow => ({
  range_begin: (page - 1) * size,
  range_end: page * size,
})
/** 0–19, 20–39 … */
export const closedWindow = (page: number, size: number): ListWindow => ({
  range_begin: (page - 1) * size,
  range_end: page * size - 1,
})
/** 0–20, 21–40 … */
export const shiftedWindow = (page: number, size: number): ListWindow => ({
  range_begin: page === 1 ? 0 : (page - 1) * size + 1,
  range_end: page * size,
})

/** 0–0, 20–20 …: the server decides how many entries a page has. */
export const openWindow = (page: number, size: number): ListWindow => ({
  range_begin: (page - 1) * size,
  range_end: (page - 1) * size,
})

/** For queries whose window has to stand before other keys: it holds the window's place, and the real values replace its zeros. */
export const windowPlace: ListWindow = { range_begin: 0, range_end: 0 }

const usualSize = 20

/** How a list is asked for and read. */
interface ListRequest<Entry> {
  read: FieldReader<Entry>
  /** Makes the query, beside the window, from the key of the load. By default the key itself is the query. */
  query?: (params: unknown) => object | Promise<object>
  window?: (page: number, size: number) => ListWindow
  pageSize?: number
  /** A page that is not full is the last one. Other lists end with an empty page. */
  endsShort?: boolean
  /** The server sends the whole list at once, and the request has no window. */
  comesWhole?: boolean
  /** A success without `data` means an empty list. */
  mayLackData?: boolean
  /** A single entry may come without a list around it. */
  mayBeSingle?: boolean
  /** The key of an entry that the reply may have beside its list. It comes first on the first page. */
  leading?: string
}

/**
 * Base of the areas' requests that bring lists in pages. An area names its paths:
 *
 *     class WorksApi extends PagedApi<WorksItem> {
 *       protected readonly lists = { '/usr/works_show/': { read: record(WorksItem), query: byUsername } }
 *     }
 */
// biome-ignore lint/suspicious/noExplicitAny: the paths of an area may bring different records; the holder of each list then names its own
export abstract class PagedApi<Entry = any> implements PageSource<Entry> {
  /** Why the server refused the last request. Unset if it accepted the request, or if no answer came. */
  refusal?: string | undefined
  /** What the list belongs to no longer exists. */
  hasGone = false
  protected abstract readonly lists: Readonly<Record<string, ListRequest<Entry>>>
  /** Whether this server leaves out the entry at `range_end`: servers differ, and the length of a page shows it. */
  private leavesOutEnds = false

  /** `undefined`: the request failed, or the first page came without the list. A later page without one ends the list. */
  async fetchPage(path: string, page: number, params?: unknown): Promise<ListPage<Entry> | undefined> {
    const request = this.lists[path]
    if (!request) throw new Error(`${this.constructor.name} has no list ${path}`)
    const { read, query = (given) => given as object, leading, mayBeSingle } = request
    const range = request.comesWhole ? undefined : this.windowOf(request, page)
    const isNext = page > 1
    const response = await ApiClient.get(path, { ...(await query(params)), ...range, ...(isNext && { overlap: 1 }) })
    this.noteRefusal(response)
    if (response.isUnanswered) return undefined
    const { ok, data, body } = response
    const list = mayBeSingle && !holdsNothing(data) ? [data].flat() : data
    if (!Array.isArray(list)) {
      const isEmpty = isNext || (request.mayLackData && ok && data === undefined)
      return isEmpty ? { entries: [], hasMore: false } : undefined
    }
    const first = isNext || !leading || holdsNothing(body[leading]) ? [] : [body[leading]]
    return {
      entries: decodeList([...first, ...list], (entry) => read(entry) as Entry),
      hasMore: range !== undefined && this.hasMore(request, range, body.has_more, list.length),
      overlaps: isNext ? body.overlap === '1' : undefined,
    }
  }

  private windowOf({ window = wholeWindow, pageSize = usualSize }: ListRequest<Entry>, page: number): ListWindow {
    const wanted = window(page, pageSize)
    if (page === 1 || !this.leavesOutEnds) return wanted
    return { ...wanted, range_begin: Math.min(wanted.range_begin, window(page - 1, pageSize).range_end) }
  }

  /** If the server sends no `has_more`, the length of the page tells. */
  private hasMore(
    { endsShort, pageSize = usualSize }: ListRequest<Entry>,
    range: ListWindow,
    has_more: unknown,
    count: number,
  ) {
    if (typeof has_more === 'string') return has_more === '1'
    if (count > 0 && count === range.range_end - range.range_begin) this.leavesOutEnds = true
    return count >= (endsShort ? pageSize : 1)
  }

  protected noteRefusal({ ok, isUnanswered, hasGone, reason }: ApiResponse) {
    this.hasGone = hasGone
    this.refusal = ok || isUnanswered ? undefined : reason
  }
}

/** For lists of one user. */
export const byUsername = (username: unknown) => ({ username })
