import type { ListPage, PageSource } from '@/core/bloc/PagedListBloc'
import { decodeList, type FieldReader } from '@/models/decodeRecord'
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

/** The server rounds a window outward to tens, and gives at most a hundred. One that it does not fill ends the list. */
const sizeOf = ({ range_begin, range_end }: ListWindow) =>
  Math.min(100, Math.ceil(range_end / 10) * 10 - Math.floor(range_begin / 10) * 10)

/** How a list is asked for and read. */
interface ListRequest<Entry> {
  read: FieldReader<Entry>
  /** The query beside the window, made from what the page asks by; a map is taken as it is. */
  query?: (params: unknown) => object | Promise<object>
  window?: (page: number, size: number) => ListWindow
  pageSize?: number
  /** It comes at once, however long it is, and is asked for without a window. */
  comesWhole?: boolean
  /** An accepted answer without `data` tells that there are none. */
  mayLackData?: boolean
  /** An entry that the reply names beside its list. It comes first on the first page. */
  leading?: (body: Readonly<Record<string, unknown>>) => unknown
}

/**
 * Base of the areas' requests that bring lists in pages. An area names its paths:
 *
 *     class WorksApi extends PagedApi<WorksItem> {
 *       protected readonly lists = { '/usr/works_show/': { read: record(WorksItem), query: byUsername } }
 *     }
 */
// biome-ignore lint/suspicious/noExplicitAny: an area whose paths bring different records leaves the type to its holders
export abstract class PagedApi<Entry = any> implements PageSource<Entry> {
  /** Why the last answer brought nothing, where the server has told. */
  refusal?: string | undefined
  /** What the list belongs to has gone. */
  hasGone = false
  protected abstract readonly lists: Readonly<Record<string, ListRequest<Entry>>>

  /** Nothing: the request failed, or a first page came without a list that has to be there. A next page without one is the end. */
  async fetchPage(path: string, page: number, params?: unknown): Promise<ListPage<Entry> | undefined> {
    const request = this.lists[path]
    if (!request) throw new Error(`${this.constructor.name} has no list ${path}`)
    const { read, query = (given) => given as object, window = wholeWindow, pageSize = 20, leading } = request
    const range = request.comesWhole ? undefined : window(page, pageSize)
    // From the last entry of the page before.
    const overlap = page > 1 && { range_begin: (page - 1) * pageSize - 1 }
    const response = await ApiClient.get(path, { ...(await query(params)), ...range, ...overlap })
    this.noteRefusal(response)
    if (response.isUnanswered) return undefined
    if (!Array.isArray(response.data)) {
      const isEmpty = page > 1 || (request.mayLackData && response.ok && response.data === undefined)
      return isEmpty ? { entries: [], hasMore: false } : undefined
    }
    const own = page === 1 ? leading?.(response.body) : undefined
    const entries = own ? [own, ...response.data] : response.data
    const hasMore = range !== undefined && response.data.length >= sizeOf(range)
    return { entries: decodeList(entries, (entry) => read(entry) as Entry), hasMore, overlaps: page > 1 }
  }

  protected noteRefusal({ ok, isUnanswered, hasGone, reason }: ApiResponse) {
    this.hasGone = hasGone
    this.refusal = ok || isUnanswered ? undefined : reason
  }
}

/** For lists of one user. */
export const byUsername = (username: unknown) => ({ username })
