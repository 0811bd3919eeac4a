import { expect, it, vi } from 'vitest'
import { Answer } from '@/agreed/answers'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { DataState, TripleState } from '@/core/bloc/states'
import { ApiClient, ApiResponse } from './ApiClient'
import { closedWindow, PagedApi, shiftedWindow } from './PagedApi'

class NamesApi extends PagedApi<string> {
  protected readonly lists = {
    '/whole/': { read: String },
    '/closed/': { read: String, window: closedWindow },
    '/shifted/': { read: String, window: shiftedWindow, pageSize: 100 },
    '/lacking/': { read: String, mayLackData: true },
    '/unpaged/': { read: String, comesWhole: true },
  }
}

it.each([
  ['/whole/', 1, 20],
  ['/closed/', 2, 20],
  ['/shifted/', 2, 100],
])('knows the end of %s by a window that is not full', async (path, page, size) => {
  const get = vi.spyOn(ApiClient, 'get')
  for (const count of [size, size - 1]) {
    get.mockResolvedValueOnce(new ApiResponse('90', { data: Array(count).fill('小鱼') }))
    expect(await new NamesApi().fetchPage(path, page, {})).toMatchObject({ hasMore: count === size })
  }
})

it.each([
  ['/whole/', '90', undefined],
  ['/lacking/', '90', []],
  ['/lacking/', Answer.gone, undefined],
])('takes a first page of %s that is answered %s without a list for %s', async (path, ret, entries) => {
  vi.spyOn(ApiClient, 'get').mockResolvedValueOnce(new ApiResponse(ret))
  expect((await new NamesApi().fetchPage(path, 1, {}))?.entries).toEqual(entries)
})

it('asks once for a list that comes whole', async () => {
  const names = new ApiResponse('90', { data: Array(40).fill('小鱼') })
  const get = vi.spyOn(ApiClient, 'get').mockResolvedValueOnce(names)
  expect(await new NamesApi().fetchPage('/unpaged/', 1)).toMatchObject({ hasMore: false })
  expect(get).toHaveBeenLastCalledWith('/unpaged/', {})
})

type Step = [ask: 'first' | 'next', answer: 'names' | 'failure', begin: number, end: number]

it.each<{ event: string; path: string; steps: Step[] }>([
  {
    event: 'a failed page again',
    path: '/whole/',
    steps: [
      ['first', 'names', 0, 20],
      ['next', 'failure', 19, 40],
      ['next', 'names', 19, 40],
      ['next', 'names', 39, 60],
    ],
  },
  {
    event: 'the page after those that a failed reload has left',
    path: '/closed/',
    steps: [
      ['first', 'names', 0, 19],
      ['next', 'names', 19, 39],
      ['first', 'failure', 0, 19],
      ['next', 'names', 39, 59],
      ['first', 'names', 0, 19],
      ['next', 'names', 19, 39],
    ],
  },
  {
    event: 'windows of its own size',
    path: '/shifted/',
    steps: [
      ['first', 'names', 0, 100],
      ['next', 'names', 99, 200],
    ],
  },
])('asks for $event', async ({ path, steps }) => {
  const bloc = new PagedListBloc(new NamesApi(), path, { idOf: (name) => name })
  const get = vi.spyOn(ApiClient, 'get')
  for (const [ask, answer, range_begin, range_end] of steps) {
    const data = [range_begin, Math.ceil(range_end / 10) * 10 - 1].map((place) => `小鱼${place}`)
    const names = new ApiResponse('90', { data })
    get.mockResolvedValueOnce(answer === 'names' ? names : new ApiResponse('0'))
    await (ask === 'first' ? bloc.load() : bloc.loadMore())
    expect(get).toHaveBeenLastCalledWith(path, { range_begin, range_end })
    expect(bloc.state).toBeInstanceOf(answer === 'names' ? DataState : TripleState)
  }
})
