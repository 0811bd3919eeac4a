/*
 * Drives a `PagedListBloc` through fake page sources and checks the state it ends in. `listOf`
 * answers at once from a fixed series of pages, for tests where only the order of answers matters.
 * `peopleList` holds each request until the test answers it, so a test can place a change or
 * another load between a request and its answer. The table tests slice a changing string instead,
 * to act as a server whose entries move between pages.
 */
import { describe, expect, it, vi } from 'vitest'
import { type ListPage, PagedListBloc, type PagedListOptions } from './PagedListBloc'
import { DataState, InitialState, QVPageEvent, ResultState, TripleState } from './states'

/** Answers with these pages, one after the other; `undefined` stands for a failed request. */
function listOf(pages: (string[] | undefined)[], options?: Partial<PagedListOptions<string>>) {
  const fetchPage = async (): Promise<ListPage<string> | undefined> => {
    // Pages are handed out in the order of the calls, whatever page number is asked for. An empty
    // page is the one that says `hasMore: false`, so a list that has to end needs `[]` after its
    // last entries.
    const entries = pages.shift()
    return entries && { entries, hasMore: entries.length > 0 }
  }
  return new PagedListBloc({ fetchPage }, '/list/', { idOf: (name) => name, ...options })
}

interface Person {
  name: string
  followed?: boolean
}

type Answer = (names?: string[]) => void

/** A list of people whose requests wait until the test answers them. `asked('all 2')` is that for page 2 of the key "all". */
function peopleList() {
  const requests = new Map<string, Answer>()
  const fetchPage = (_: string, page: number, key: unknown) =>
    new Promise<ListPage<Person> | undefined>((resolve) => {
      // A repeated request for the same key and page replaces the earlier one here. A test that
      // wants to answer both must take the first function before it loads again.
      requests.set(`${key} ${page}`, (names) =>
        resolve(names && { entries: names.map((name) => ({ name })), hasMore: names.length > 0 }),
      )
    })
  const bloc = new PagedListBloc<Person>({ fetchPage }, '/people/', { idOf: ({ name }) => name })
  // Polls until the request has been made. Answered requests stay in the map, so a name that was
  // asked before is found at once.
  const asked = (request: string) => vi.waitUntil(() => requests.get(request))
  const shown = () =>
    bloc.state instanceof DataState
      ? (bloc.state.list as Person[]).map(({ name, followed }) => name + (followed ? '♥' : '')).join('')
      : bloc.state.constructor.name
  return { bloc, asked, shown }
}

describe('PagedListBloc', () => {
  it('appends pages, without entries that the list has already', async () => {
    const bloc = listOf([['a', 'b'], ['b', 'c'], []])
    await bloc.load('me')
    await bloc.loadMore()
    expect(bloc.state).toMatchObject({ hasMore: true, pageEvent: QVPageEvent.loadMore, list: ['a', 'b', 'c'] })
    await bloc.loadMore()
    expect(bloc.state).toMatchObject({ hasMore: false, pageEvent: QVPageEvent.loadMore, list: ['a', 'b', 'c'] })
  })

  it('tells a failed page from an empty list, and keeps the loaded entries', async () => {
    const bloc = listOf([['a'], undefined, undefined, ['b'], []])
    await bloc.load()
    await bloc.loadMore()
    expect(bloc.state).toBeInstanceOf(TripleState)
    const first = bloc.state
    // A failed page leaves `nextPage` and the entries alone, so each further call tries again. The
    // second failure has to emit a new state object, although its content is the same.
    await bloc.loadMore()
    expect(bloc.state).not.toBe(first)
    await bloc.loadMore()
    expect(bloc.state).toMatchObject({ list: ['a', 'b'] })
    await bloc.load()
    expect(bloc.state).toBeInstanceOf(ResultState)
  })

  it('drops the entries of another key, even when the new ones fail to load', async () => {
    const bloc = listOf([['a'], undefined])
    await bloc.load({ name: 'me' })
    await bloc.load({ name: 'you' })
    // After the failure the list is empty but shows a `TripleState`. The insert makes the bloc
    // draw its entries, which would reveal an "a" left over from the first key.
    bloc.insert('b')
    expect(bloc.state).toMatchObject({ list: ['b'] })
  })

  it('fetches further pages, up to a limit, when `keep` leaves out the whole first one', async () => {
    const bloc = listOf([['x', 'x'], ['x', 'a'], []], { keep: (entry) => entry !== 'x' })
    await bloc.load()
    // The first page adds nothing, so the same load goes on to the second, where "x" is already
    // seen and "a" is new. The third page is not fetched, so `hasMore` is still true.
    expect(bloc.state).toMatchObject({ list: ['a'], hasMore: true })

    const endless = listOf(Array(100).fill(['x']), { keep: (entry) => entry !== 'x' })
    await endless.load()
    expect(endless.state).toBeInstanceOf(ResultState)
  })

  it('shows changes between loads, together with the rows that `arrange` adds', async () => {
    const bloc = listOf([['a', 'b']], { arrange: (entries) => ['add', ...entries] })
    await bloc.load()
    bloc.drop('a')
    bloc.insert('c')
    expect(bloc.state).toBeInstanceOf(DataState)
    // `arrange` runs anew for each shown list and its row is not among the loaded entries. So "c"
    // is put first among those, yet appears after "add".
    expect(bloc.state).toMatchObject({ list: ['add', 'c', 'b'] })
  })

  // `gone` leaves the server's list and `come` is put before it, both after the first pages were
  // loaded. `pages` are the page numbers that the next `loadMore` has to ask for first, in that
  // order.
  it.each([
    { event: 'stays the same', gone: '', pages: [2] },
    { event: 'loses entries of the first page', gone: 'abc', pages: [2, 1] },
    { event: 'loses all entries of the first two pages', gone: 'abcdefgh', pages: [3, 2, 1] },
    { event: 'gets new entries', gone: '', come: 'xyz', pages: [2] },
    {
      event: 'loses the entry that was removed here, but pages do not overlap',
      gone: 'a',
      pages: [2, 1],
      overlaps: false,
    },
    { event: 'gets new entries, but pages do not overlap', gone: '', come: 'xyz', pages: [2], overlaps: false },
  ])(
    'skips no entry and shows none twice when the list $event',
    async ({ gone, come = '', pages, overlaps = true }) => {
      let names = 'abcdefghijkl'
      const asked: number[] = []
      const fetchPage = async (_path: string, page: number) => {
        asked.push(page)
        // Pages hold four entries, and with overlap also the last one of the page before: page 2
        // is "defgh". Once "abc" is gone, page 2 is "ghijk". Its "g" is unknown, so the bloc steps
        // back to page 1, "defg", and finds "e" and "f" there.
        const entries = [...names.slice(Math.max(0, (page - 1) * 4 - Number(overlaps)), page * 4)]
        return { entries, hasMore: entries.length > 0, overlaps: page > 1 && overlaps }
      }
      const bloc = new PagedListBloc({ fetchPage }, '/list/', { idOf: (name) => name })
      const next = () => bloc.loadMore()
      await bloc.load()
      if (pages[0] === 3) await next()
      // Removed here in every case, also where the server keeps it. Its id stays in `seen`, so "a"
      // must not return, and it still counts as known when a page begins with it.
      bloc.drop('a')
      names = come + [...names].filter((name) => !gone.includes(name)).join('')
      asked.length = 0
      await next()
      expect(asked.slice(0, pages.length)).toEqual(pages)
      while ((bloc.state as DataState).hasMore) await next()
      const shown = (bloc.state as DataState).list?.join('')
      expect(shown).toBe('bcdefghijkl')
    },
  )

  it('ends the list when the server answers each page alike', async () => {
    const fetchPage = vi.fn(async () => ({ entries: ['a', 'b'], hasMore: true }))
    const bloc = new PagedListBloc({ fetchPage }, '/list/', { idOf: (name) => name })
    await bloc.load()
    await bloc.loadMore()
    expect(bloc.state).toMatchObject({ list: ['a', 'b'], hasMore: false })
    // One call for `load` and two for `loadMore`. Ids are compared only within one search, so page
    // 2 merely adds nothing, and page 3 is the first that repeats the page before it.
    expect(fetchPage).toHaveBeenCalledTimes(3)
  })

  it('treats a load that throws like a failed request', async () => {
    const fetchPage = () => Promise.reject(new Error('broken'))
    const bloc = new PagedListBloc({ fetchPage }, '/list/', { idOf: (name) => name })
    await bloc.load()
    expect(bloc.state).toMatchObject({ message: '加载失败', pageEvent: QVPageEvent.refresh })
  })

  // Sets the mark instead of toggling it, because the bloc runs the same change again on the page
  // that arrives. Returning the list is what makes the bloc show it.
  const follow = (name: string) => (people: Person[]) => {
    for (const person of people) if (person.name === name) person.followed = true
    return people
  }

  // `act` runs while page 2 is unanswered. `atOnce` is the list right after it, `late` the list
  // once "d" and "e" have arrived.
  it.each<{ event: string; act: (bloc: PagedListBloc<Person>) => void; atOnce: string; late: string; next: string }>([
    { event: 'removes an entry', act: (bloc) => bloc.drop({ name: 'b' }), atOnce: 'ac', late: 'acde', next: 'all 2' },
    {
      event: 'removes an entry of the next page',
      // The list has no "d" yet. The change is kept with the running load and takes "d" out when
      // the page arrives.
      act: (bloc) => bloc.drop({ name: 'd' }),
      atOnce: 'abc',
      late: 'abce',
      next: 'all 3',
    },
    {
      event: 'inserts an entry',
      // Applied again to the new page, the insert yields "n", "d", "e". The second "n" is left out
      // because the list already has its id.
      act: (bloc) => bloc.insert({ name: 'n' }),
      atOnce: 'nabc',
      late: 'nabcde',
      next: 'all 3',
    },
    {
      event: 'marks an entry as followed',
      act: (bloc) => bloc.change(follow('a')),
      atOnce: 'a♥bc',
      late: 'a♥bcde',
      next: 'all 3',
    },
    {
      event: 'marks an entry of the next page as followed',
      // With no "e" in the list, `amend` returns `undefined` and nothing is drawn. It takes effect
      // when it runs again on the new page.
      act: (bloc) => bloc.amend('e', { followed: true }),
      atOnce: 'abc',
      late: 'abcde♥',
      next: 'all 3',
    },
  ])('$event while the next page is loading', async ({ act, atOnce, late, next }) => {
    const { bloc, asked, shown } = peopleList()
    bloc.load('all')
    const answerFirst = await asked('all 1')
    answerFirst?.(['a', 'b', 'c'])
    await vi.waitUntil(() => shown() === 'abc')
    const loaded = bloc.loadMore()
    const answerNext = await asked('all 2')
    act(bloc)
    expect(shown()).toBe(atOnce)
    answerNext?.(['d', 'e'])
    await loaded
    expect(shown()).toBe(late)
    bloc.loadMore()
    await asked(next)
  })

  it.each(['all', 'new'])('ignores a next page that arrives after `load("%s")`', async (key) => {
    const { bloc, asked, shown } = peopleList()
    bloc.load('all')
    const answerFirst = await asked('all 1')
    answerFirst?.(['a', 'b'])
    await vi.waitUntil(() => shown() === 'ab')
    const dropped = bloc.loadMore()
    const answerNext = await asked('all 2')
    bloc.load(key)
    // For the key "all" the map still holds the answered first request, so this waits until the
    // reload has replaced it.
    await vi.waitUntil(async () => (await asked(`${key} 1`)) !== answerFirst)
    bloc.drop({ name: 'x' })
    const answerNew = await asked(`${key} 1`)
    answerNew?.(['x', 'y'])
    // Resolves although its own page was never answered: `loadMore` waits until no load is
    // running, and the reload that replaced it has just ended.
    await dropped
    answerNext?.(['c'])
    bloc.insert({ name: 'z' })
    expect(shown()).toBe('zy')
  })

  it('shows an entry that is inserted during the first load together with the first page', async () => {
    const { bloc, asked, shown } = peopleList()
    const loaded = bloc.load('all')
    const answer = await asked('all 1')
    bloc.insert({ name: 'n' })
    expect(bloc.state).toBeInstanceOf(InitialState)
    // The page brings "n" too, so the insert moves that record to the front instead of adding a
    // second one.
    answer?.(['a', 'n'])
    await loaded
    expect(shown()).toBe('na')
  })

  it('shows the first answer that comes while the same list loads again, with the changes since, and then the latest alone', async () => {
    const { bloc, asked, shown } = peopleList()
    const answers: Answer[] = []
    for (const _ of [1, 2, 3]) {
      bloc.load('all')
      answers.push(await asked('all 1'))
    }
    const [first, second, latest] = answers
    // Kept with the latest load, yet it also applies to the answer of the first: an earlier load
    // that still counts takes over the changes of the running one.
    bloc.drop({ name: 'b' })
    first?.(['a', 'b'])
    await expect.poll(shown).toBe('a')
    // Ignored, because "a" is shown by now. The latest answer then replaces the list instead of
    // adding to it.
    second?.(['old'])
    latest?.(['c'])
    await expect.poll(shown).toBe('c')
  })

  it('loads again when all loaded entries were removed, but the server has more', async () => {
    const bloc = listOf([['a'], ['b'], [], []])
    await bloc.load()
    bloc.drop('a')
    expect(bloc.state).toBeInstanceOf(InitialState)
    // The drop has already started a load from the start, so this call begins none and only waits
    // for that one, which brings "b".
    await bloc.loadMore()
    expect(bloc.state).toMatchObject({ list: ['b'] })
    await bloc.loadMore()
    bloc.drop('b')
    expect(bloc.state).toBeInstanceOf(ResultState)
  })
})
