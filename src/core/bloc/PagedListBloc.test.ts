import { describe, expect, it } from 'vitest'
import { LoadEvent, LoadMoreEvent } from './events'
import { type ListPage, PagedListBloc, type PagedListOptions } from './PagedListBloc'
import { DataState, QVPageEvent, ResultState, TripleState } from './states'

/** Answers the pages one after the other; nothing stands for a failed request. */
function listOf(pages: (string[] | undefined)[], options?: PagedListOptions<string>) {
  const next = async (): Promise<ListPage<string> | undefined> => {
    const entries = pages.shift()
    return entries && { entries, count: entries.length }
  }
  return new PagedListBloc({ refreshList: next, loadMoreList: next }, '/list/', options)
}

describe('PagedListBloc', () => {
  it('appends pages, without what the list has already', async () => {
    const bloc = listOf([['a', 'b'], ['b', 'c'], []])
    await bloc.add(new LoadEvent({ key: 'me' }))
    await bloc.add(new LoadMoreEvent())
    expect(bloc.state).toMatchObject({ count: 2, pageEvent: QVPageEvent.loadMore, list: ['a', 'b', 'c'] })
    await bloc.add(new LoadMoreEvent())
    expect(bloc.state).toMatchObject({ count: 0, pageEvent: QVPageEvent.loadMore, list: ['a', 'b', 'c'] })
  })

  it('tells a failed page from an empty list, and keeps what it has', async () => {
    const bloc = listOf([['a'], undefined, undefined, ['b'], []])
    await bloc.add(new LoadEvent())
    await bloc.add(new LoadMoreEvent())
    expect(bloc.state).toBeInstanceOf(TripleState)
    const first = bloc.state
    await bloc.add(new LoadMoreEvent())
    expect(bloc.state).not.toBe(first)
    await bloc.add(new LoadMoreEvent())
    expect(bloc.state).toMatchObject({ list: ['a', 'b'] })
    await bloc.add(new LoadEvent())
    expect(bloc.state).toBeInstanceOf(ResultState)
  })

  it('forgets the entries of another key, even when the new ones fail', async () => {
    const bloc = listOf([['a'], undefined])
    await bloc.add(new LoadEvent({ key: { name: 'me' } }))
    await bloc.add(new LoadEvent({ key: { name: 'you' } }))
    await bloc.insert('b')
    expect(bloc.state).toMatchObject({ list: ['b'] })
  })

  it('looks further when a whole first page was sorted out', async () => {
    const bloc = listOf([['x', 'x'], ['x', 'a'], []], { keep: (entry) => entry !== 'x' })
    await bloc.add(new LoadEvent())
    expect(bloc.state).toMatchObject({ list: ['a'], count: 2 })

    const endless = listOf(Array(100).fill(['x']), { keep: (entry) => entry !== 'x' })
    await endless.add(new LoadEvent())
    expect(endless.state).toBeInstanceOf(ResultState)
  })

  it('shows changes between the loads, with rows of its own around them', async () => {
    const bloc = listOf([['a', 'b']], { arrange: (entries) => ['add', ...entries] })
    await bloc.add(new LoadEvent())
    await bloc.drop('a')
    await bloc.insert('c')
    await bloc.replace('b', 'd')
    expect(bloc.state).toBeInstanceOf(DataState)
    expect(bloc.state).toMatchObject({ list: ['add', 'c', 'd'] })
  })

  it('says how many entries have left the list since the last page, and which are gone though shown', async () => {
    const asked: unknown[] = []
    const source = {
      refreshList: async () => ({ entries: ['a', 'b', 'c'], count: 3 }),
      loadMoreList: async (_path: string, _params: unknown, gone?: number) => {
        asked.push(gone)
        return { entries: [`page ${asked.length}`], count: 1 }
      },
    }
    const bloc = new PagedListBloc(source, '/list/', { idOf: (name) => name, isGone: (name) => name === 'b' })
    await bloc.add(new LoadEvent())
    await bloc.drop('a')
    await bloc.add(new LoadMoreEvent())
    await bloc.add(new LoadMoreEvent())
    expect(asked).toEqual([2, 1])
  })
})
