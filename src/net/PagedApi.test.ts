import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { DataState, TripleState } from '@/core/bloc/states'
import { ApiClient, ApiResponse } from './ApiClient'
import { closedWindow, openWindow, PagedApi, shiftedWindow } from './PagedApi'

class NamesApi extends PagedApi<string> {
  protected readonly lists = {
    '/whole/': { read: String },
    '/closed/': { read: String, window: closedWindow },
    '/shifted/': { read: String, window: shiftedWindow, pageSize: 100 },
    '/open/': { read: String, window: openWindow },
    '/short/': { read: String, endsShort: true },
    '/lacking/': { read: String, mayLackData: true },
    '/unpaged/': { read: String, comesWhole: true },
    '/single/': { read: String, mayBeSingle: true },
  }
}

it.each([
  ['/whole/', 3, undefined, true],
  ['/whole/', 0, undefined, false],
  ['/whole/', 20, '0', false],
  ['/short/', 20, undefined, true],
  ['/short/', 19, undefined, false],
])(
  'after a page of %s with %i entries and has_more %s, more may follow: %s',
  async (path, count, has_more, hasMore) => {
    const data = Array(count).fill('小鱼')
    vi.spyOn(ApiClient, 'get').mockResolvedValueOnce(new ApiResponse('90', { data, has_more }))
    expect(await new NamesApi().fetchPage(path, 1, {})).toMatchObject({ hasMore })
  },
)

const people = Array.from({ length: 250 }, (_, place) => `小鱼${place}`)

it.each([
  ['/whole/', 'leaves out', 0, ['0-20', '20-40', '40-60']],
  ['/closed/', 'leaves out', 0, ['0-19', '19-39', '39-59']],
  ['/closed/', 'includes', 1, ['0-19', '20-39', '40-59']],
  ['/shifted/', 'leaves out', 0, ['0-100', '100-200', '200-300']],
  ['/shifted/', 'includes', 1, ['0-100', '101-200', '201-300']],
])('loads all entries of %s from a server that %s the one at `range_end`', async (path, _, end, windows) => {
  const get = vi.spyOn(ApiClient, 'get').mockImplementation(async (_path, query) => {
    const { range_begin, range_end } = query as Record<string, number>
    return new ApiResponse('90', { data: people.slice(range_begin, (range_end ?? 0) + end) })
  })
  get.mockClear()
  const bloc = new PagedListBloc(new NamesApi(), path, { idOf: (name) => name })
  await bloc.load()
  while ((bloc.state as DataState).hasMore) await bloc.loadMore()
  expect((bloc.state as DataState).list).toEqual(people)
  const asked = get.mock.calls.map(([, query]) =>
    Object.values(query as object)
      .slice(0, 2)
      .join('-'),
  )
  expect(asked.slice(0, 3)).toEqual(windows)
})

it.each([
  ['/whole/', '90', undefined, undefined],
  ['/whole/', '90', '小鱼', undefined],
  ['/single/', '90', '小鱼', ['小鱼']],
  ['/single/', '90', undefined, undefined],
  ['/lacking/', '90', undefined, []],
  ['/lacking/', Answer.gone, undefined, undefined],
])('reads a first page of %s, answered by %s and %s in place of a list, as %s', async (path, ret, data, entries) => {
  vi.spyOn(ApiClient, 'get').mockResolvedValueOnce(new ApiResponse(ret, { data }))
  expect((await new NamesApi().fetchPage(path, 1, {}))?.entries).toEqual(entries)
})

it('takes a list that the server sends whole as complete', async () => {
  const names = new ApiResponse('90', { data: Array(40).fill('小鱼') })
  const get = vi.spyOn(ApiClient, 'get').mockResolvedValueOnce(names)
  expect(await new NamesApi().fetchPage('/unpaged/', 1)).toMatchObject({ hasMore: false })
  expect(get).toHaveBeenLastCalledWith('/unpaged/', {})
})

type Step = [ask: 'first' | 'next', answer: 'names' | 'none' | 'failure', begin: number, end: number]

it.each<{ event: string; path: string; steps: Step[] }>([
  {
    event: 'a failed page again',
    path: '/whole/',
    steps: [
      ['first', 'names', 0, 20],
      ['next', 'failure', 20, 40],
      ['next', 'names', 20, 40],
      ['next', 'names', 40, 60],
    ],
  },
  {
    event: 'the page after the loaded ones when a reload has failed',
    path: '/closed/',
    steps: [
      ['first', 'names', 0, 19],
      ['next', 'names', 20, 39],
      ['first', 'failure', 0, 19],
      ['next', 'names', 40, 59],
      ['first', 'names', 0, 19],
      ['next', 'names', 20, 39],
    ],
  },
  {
    event: 'windows of its own size',
    path: '/shifted/',
    steps: [
      ['first', 'names', 0, 100],
      ['next', 'names', 101, 200],
    ],
  },
  {
    event: 'the same window again after an empty last page',
    path: '/open/',
    steps: [
      ['first', 'names', 0, 0],
      ['next', 'none', 20, 20],
      ['first', 'names', 0, 0],
      ['next', 'names', 20, 20],
    ],
  },
])('asks for $event', async ({ path, steps }) => {
  const bloc = new PagedListBloc(new NamesApi(), path, { idOf: (name) => name })
  const get = vi.spyOn(ApiClient, 'get')
  for (const [ask, answer, range_begin, range_end] of steps) {
    const data = answer === 'names' ? people.slice(range_begin, range_end + 1) : []
    get.mockResolvedValueOnce(answer === 'failure' ? new ApiResponse('0') : new ApiResponse('90', { data }))
    await (ask === 'first' ? bloc.load() : bloc.loadMore())
    expect(get).toHaveBeenLastCalledWith(path, { range_begin, range_end, ...(ask === 'next' && { overlap: 1 }) })
    expect(bloc.state).toBeInstanceOf(answer === 'failure' ? TripleState : DataState)
  }
})
