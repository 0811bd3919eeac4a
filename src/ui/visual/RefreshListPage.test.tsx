/*
 * Runs the list page in a real browser against scripted answers and checks what it shows, how
 * often it asks and where it scrolls. Most tests go through `open`, which renders the page around
 * an `Answers` holder; each load or further page then uses up the next answer, so the order of the
 * array is the course of the test. Tests about overlapping requests, filtering or a foreign
 * scroller render the page themselves. User, network and console are shared by the tests and set
 * anew before each one.
 */
import { createRef } from 'react'
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { BlocStateBase } from '@/core/bloc/AppBloc'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { DataState, QVPageEvent, ResultState, TripleState } from '@/core/bloc/states'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { sendTouch } from '@/ui/sendTouch'
import { passTouchesOn } from './passTouchesOn'
import { QVScrollViewType, RefreshListPage } from './RefreshListPage'

/**
 * 'no state' lets the request resolve without emitting anything; 'exception' makes it reject.
 */
type Answer = BlocStateBase | 'no state' | 'exception'

/** A holder that gives the listed answers in their order, to any request. A slow one holds up the next. */
class Answers extends PagedListBloc<string> {
  /**
   * Filled as soon as a request is made, even if its answer has to wait for its turn.
   */
  readonly asked: string[] = []
  /**
   * Settles when the latest request has been answered. Each new request chains itself to it.
   */
  private turn: Promise<unknown> = Promise.resolve()

  constructor(private readonly answers: (Answer | Promise<Answer>)[]) {
    super({ fetchPage: async () => undefined }, '', { idOf: (name) => name })
  }

  /**
   * Both draw from the same list of answers, and ignore the key or page they are asked for.
   */
  override load = () => this.answer('first page')
  override loadMore = () => this.answer('next page')

  private answer(asked: string) {
    this.asked.push(asked)
    const answered = this.turn.then(async () => {
      // A request beyond the end of the list counts as 'no state'.
      const answer = (await this.answers.shift()) ?? 'no state'
      if (answer === 'exception') throw new Error('broken')
      if (answer !== 'no state') this.emit(answer)
    })
    // The caller gets the rejection, but the chain goes on without it. Otherwise one 'exception'
    // would make all later requests reject, too.
    this.turn = answered.catch(() => undefined)
    return answered
  }
}

const names = (count: number, start = 0) => Array.from({ length: count }, (_, row) => `row ${start + row}`)
const firstPage = (count = 3) => new DataState({ list: names(count), hasMore: true, pageEvent: QVPageEvent.refresh })
/**
 * `total` is the length of the whole list including the new page, `count` what that page brought:
 * `nextPage(60, 20)` adds 20 rows to 40, and a count of 0 marks the end.
 */
const nextPage = (total: number, count: number) =>
  new DataState({ list: names(total), hasMore: count > 0, pageEvent: QVPageEvent.loadMore })
const empty = () => new ResultState()
const failed = (message?: string, pageEvent = QVPageEvent.refresh) => new TripleState({ message, pageEvent })

/**
 * Renders the page in a box that fills its frame, so that the list has a height to scroll in.
 * `heights` gives single rows another height than 50 px.
 */
async function open(
  answers: (Answer | Promise<Answer>)[],
  options: { type?: QVScrollViewType; heights?: number[]; emptyText?: string } = {},
) {
  const bloc = new Answers(answers)
  const { type, heights = [], emptyText } = options
  const view = (loadKey?: string) => (
    <div style={{ position: 'absolute', inset: 0 }}>
      <RefreshListPage
        bloc={bloc}
        loadKey={loadKey}
        needsLogin
        scrollViewType={type}
        emptyText={emptyText}
        buildItem={(name: string, index) => <article style={{ height: heights[index] ?? 50 }}>{name}</article>}
      />
    </div>
  )
  const screen = await render(view())
  // The first div that scrolls vertically is the list's own scroller; it has no role or test id to
  // find it by.
  const scroller = [...screen.container.querySelectorAll('div')].find(
    (div) => getComputedStyle(div).overflowY === 'auto',
  )
  if (!scroller) throw new Error('nothing scrolls')
  // Renders again with the same holder, so only `loadKey` differs.
  return { bloc, screen, scroller, ask: (key: string) => screen.rerender(view(key)) }
}

/**
 * Leaves the finger down, so that a test can look at the pulled list first. Whoever calls it sends
 * the touchend.
 */
function pull(target: Element, distance: number) {
  sendTouch(target, 'touchstart', { y: 300 })
  for (const part of [0.1, 0.5, 1]) sendTouch(target, 'touchmove', { y: 300 + distance * part })
}

// Some tests sign the user out or cut the network, which would otherwise leak into the next.
beforeEach(() => {
  AppGlobals.currentUser = new UserProfile()
  ConnectivityMonitor.lastResult = 'wifi'
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

describe('pulling down', () => {
  it.each<[string, Answer]>([
    ['other entries', firstPage(5)],
    ['the same entries', firstPage()],
    ['no entries', empty()],
    ['a failure', failed('服务器异常~')],
    ['an exception', 'exception'],
    ['no state', 'no state'],
  ])('ends after %s', async (_, answer) => {
    const { bloc, screen, scroller } = await open([firstPage(), answer])
    await expect.element(screen.getByText('row 0')).toBeVisible()
    // 300 px are far beyond what a refresh needs, as the finger's way is damped.
    pull(scroller, 300)
    sendTouch(scroller, 'touchend', { y: 600 })
    await expect.poll(() => bloc.asked).toEqual(['first page', 'first page'])
    // The transform is empty only at offset 0, so this proves that the header has closed again,
    // whatever the answer was.
    await expect.poll(() => scroller.style.transform).toBe('')
  })

  it('goes on when the row under the finger is removed', async () => {
    onTestFinished(passTouchesOn())
    const { bloc, screen, scroller } = await open([firstPage(), empty()])
    await expect.element(screen.getByText('row 0')).toBeVisible()
    const row = screen.getByText('row 0').element()
    pull(row, 50)
    await expect.poll(() => scroller.style.transform).not.toBe('')
    await bloc.load()
    await expect.element(row).not.toBeInTheDocument()
    // A touch keeps its first target, even when that has left the document. From there the event
    // no longer bubbles up to the scroller, so the pull could stay open without further help.
    sendTouch(row, 'touchend', { y: 350 })
    await expect.poll(() => scroller.style.transform).toBe('')
  })
})

// The last answer of a row decides what is shown, except that a failure after a loaded page leaves
// the rows in place.
it.each<[shown: string, answers: Answer[], circumstances?: 'guest' | 'offline' | 'own words']>([
  ['暂无数据', [empty()]],
  ['还没有订单~', [empty()], 'own words'],
  ['服务器异常~', [failed('服务器异常~')]],
  ['网络出错了~', [failed('')]],
  ['网络出错了~', [failed('服务器异常~')], 'offline'],
  ['未登录', [failed('服务器异常~')], 'guest'],
  ['加载失败', ['exception']],
  ['加载失败', ['no state']],
  ['row 0', [firstPage(), failed('服务器异常~')]],
  ['暂无数据', [firstPage(), empty()]],
])('shows %s', async (shown, answers, circumstances) => {
  if (circumstances === 'guest') AppGlobals.currentUser = undefined
  if (circumstances === 'offline') ConnectivityMonitor.lastResult = 'none'
  const { bloc, screen } = await open(answers, { emptyText: circumstances === 'own words' ? shown : undefined })
  // This is the very array that the holder takes its answers from, so its length tells how many
  // are left. Only rows with a second answer load again.
  if (answers.length > 0) await bloc.load()
  await expect.element(screen.getByText(shown, { exact: true })).toBeVisible()
})

it('offers a retry, and to a guest the login', async () => {
  const push = vi.spyOn(navigator, 'push').mockResolvedValue(undefined)
  const { bloc, screen } = await open([failed('服务器异常~'), failed('服务器异常~'), firstPage()])
  AppGlobals.currentUser = undefined
  await screen.getByRole('button').click()
  expect(push).toHaveBeenCalledExactlyOnceWith(RouteTable.loginMobilePage)
  // Still one request: a guest's tap leads to the login and loads nothing.
  expect(bloc.asked).toEqual(['first page'])
  AppGlobals.currentUser = new UserProfile()
  await screen.getByRole('button').click()
  await expect.poll(() => bloc.asked).toEqual(['first page', 'first page'])
})

it('counts a rejected load as a failure, and can retry', async () => {
  const bloc = new Answers([firstPage()])
  // The two rejections serve the opening and the first tap. After them the mock falls back to
  // `bloc.load`, so the second tap brings the rows.
  const loadData = vi
    .fn(() => bloc.load())
    .mockRejectedValueOnce(new Error('broken'))
    .mockRejectedValueOnce(new Error('broken'))
  const screen = await render(<RefreshListPage bloc={bloc} loadData={loadData} buildItem={(name: string) => name} />)
  await screen.getByText('加载失败').click()
  await screen.getByText('加载失败').click()
  await expect.element(screen.getByText('row 0')).toBeVisible()
})

it('retries automatically when the network changes', async () => {
  const { screen } = await open([failed(''), firstPage()])
  await expect.element(screen.getByText('网络出错了~')).toBeVisible()
  // Nobody taps here: the event alone has to cause the second load.
  ConnectivityMonitor.changes.next('mobile')
  await expect.element(screen.getByText('row 0')).toBeVisible()
})

it('asks for each page once, again after a failure, and stops at the end', async () => {
  const { bloc, screen, scroller } = await open([
    firstPage(40),
    failed('加载失败', QVPageEvent.loadMore),
    nextPage(60, 20),
    nextPage(60, 0),
  ])
  await expect.element(screen.getByText('row 0')).toBeVisible()
  // Two scroll events in a row must still lead to a single request.
  const scrollToEnd = () => {
    scroller.scrollTop = scroller.scrollHeight
    scroller.dispatchEvent(new Event('scroll'))
    scroller.dispatchEvent(new Event('scroll'))
  }
  const pagesAsked = () => bloc.asked.filter((name) => name === 'next page').length
  scrollToEnd()
  await screen.getByRole('button', { name: '加载失败!点击重试!' }).click()
  // One request came from scrolling and failed, the other from the tap on the footer.
  expect(pagesAsked()).toBe(2)
  // The footer offers more only after the page has arrived. Scrolling before that would fall into
  // the running request.
  await expect.element(screen.getByRole('button', { name: '上拉加载更多' })).toBeInTheDocument()
  scrollToEnd()
  await expect.element(screen.getByText('我是有底线的')).toBeInTheDocument()
  scrollToEnd()
  // The third page brought nothing, so the last scroll asks no more.
  expect(pagesAsked()).toBe(3)
})

it('loads another page when one brings too little to scroll further', async () => {
  const { screen, scroller } = await open([firstPage(40), nextPage(41, 1), nextPage(61, 20)])
  await expect.element(screen.getByText('row 0')).toBeVisible()
  // Scrolls just once. The second page adds a single row of 50 px, and only the third lifts the
  // height above 3000 px: 41 rows make 2050.
  scroller.scrollTop = scroller.scrollHeight
  await expect.poll(() => scroller.scrollHeight).toBeGreaterThan(60 * 50)
})

// Three rows of 50 px do not fill the screen, so the end is in sight from the start and must not
// trigger a load by itself.
it('asks for the next page of a short list only when that is pulled up', async () => {
  const { bloc, screen, scroller } = await open([firstPage(), nextPage(5, 2)])
  await expect.element(screen.getByText('上拉加载更多')).toBeVisible()
  pull(scroller, -200)
  await expect.element(screen.getByText('释放加载更多')).toBeVisible()
  // The footer is armed, yet nothing is requested until the finger lets go.
  expect(bloc.asked).toEqual(['first page'])
  sendTouch(scroller, 'touchend', { y: 100 })
  await expect.element(screen.getByText('row 4')).toBeVisible()
})

it('ignores the answers to outdated requests', async () => {
  let answerSlowly = (_: Answer) => {}
  // The executor runs at once, so `answerSlowly` is the real resolver before anything calls it.
  const slow = new Promise<Answer>((resolve) => {
    answerSlowly = resolve
  })
  const { bloc, screen, ask } = await open([firstPage(), slow, failed('加载失败')])
  await expect.element(screen.getByText('row 0')).toBeVisible()
  await ask('胶片')
  await ask('胶片人像')
  // The holder emits the outdated rows first, then the failure for the newest key. Had the rows
  // been accepted, the failure would leave them standing and its message would not appear.
  answerSlowly(firstPage(5))
  await expect.element(screen.getByText('加载失败')).toBeVisible()
  expect(bloc.asked).toHaveLength(3)
})

it('shows the list of a new filter while the request for the previous one hangs', async () => {
  // Uses the real holder, since `Answers` would queue the third request behind the one that never
  // settles.
  const fetchPage = async (_path: string, _page: number, key: unknown) =>
    key === '胶片' ? new Promise<undefined>(() => {}) : { entries: [`${key} 1`], hasMore: true }
  const bloc = new PagedListBloc<string>({ fetchPage }, '', { idOf: (name) => name })
  const list = (loadKey: string) => <RefreshListPage bloc={bloc} loadKey={loadKey} buildItem={(name) => name} />
  const screen = await render(list('人像'))
  await expect.element(screen.getByText('人像 1')).toBeVisible()
  await screen.rerender(list('胶片'))
  await screen.rerender(list('汉服'))
  await expect.element(screen.getByText('汉服 1')).toBeVisible()
})

it('fetches all pages for what `isShown` looks for, and offers a retry after a failed one', async () => {
  // Undefined is a failed fetch, and the empty page ends the list. The filter hides 'a' and 'b',
  // so the page fetches on until the failure; the retry continues with 'c' and 'found' instead of
  // starting over.
  const pages = [['a'], ['b'], undefined, ['c'], ['found'], []]
  const fetchPage = async () => {
    await new Promise((resolve) => setTimeout(resolve))
    const entries = pages.shift()
    return entries && { entries, hasMore: entries.length > 0 }
  }
  const bloc = new PagedListBloc<string>({ fetchPage }, '', { idOf: (name) => name })
  const screen = await render(
    <RefreshListPage bloc={bloc} isShown={(name) => name === 'found'} buildItem={(name) => name} />,
  )
  await screen.getByText('重新加载~').click()
  await expect.element(screen.getByText('found')).toBeVisible()
})

it('scrolls to the first row for another `loadKey`, and leaves the header out of sight', async () => {
  const bloc = new Answers([firstPage(40), firstPage(41)])
  const scroller = createRef<HTMLDivElement>()
  // The section is at least as high as the scroller, so the 100 px header can be scrolled out of
  // sight even while there are no rows.
  const view = (loadKey: string) => (
    <div ref={scroller} style={{ position: 'absolute', inset: 0, overflowY: 'auto' }}>
      <header style={{ height: 100 }} />
      <section style={{ minHeight: '100%' }}>
        <RefreshListPage
          bloc={bloc}
          loadKey={loadKey}
          scroller={scroller}
          buildItem={(name: string) => <article style={{ height: 50 }}>{name}</article>}
        />
      </section>
    </div>
  )
  const screen = await render(view('最新'))
  await expect.element(screen.getByText('row 0')).toBeVisible()
  // 1100 px are the header and 20 rows of 50 px, which puts row 20 at the top and row 25 a little
  // below.
  scroller.current?.scrollTo(0, 1100)
  await expect.element(screen.getByText('row 25')).toBeInViewport()
  await screen.rerender(view('最热'))
  await expect.poll(() => scroller.current?.scrollHeight).toBeGreaterThan(41 * 50)
  // Exactly the header's height: the first row stands at the top edge, not the header.
  expect(scroller.current?.scrollTop).toBe(100)
})

it('keeps few of many rows in the DOM, and its scroll position while it is hidden', async () => {
  const { screen, scroller } = await open([firstPage(1000)])
  await expect.element(screen.getByText('row 0', { exact: true })).toBeVisible()
  const rows = () => screen.container.querySelectorAll('article').length
  for (let step = 0; step < 20; step++) {
    scroller.scrollTop += 1500
    // Gives the list a frame to exchange its rows before they are counted.
    await new Promise(requestAnimationFrame)
    expect(rows()).toBeLessThanOrEqual(40)
  }
  screen.container.hidden = true
  await new Promise(requestAnimationFrame)
  screen.container.hidden = false
  // 20 steps of 1500 px make 30000 px, or 600 rows, so row 605 is in view if hiding has not lost
  // the position.
  await expect.element(screen.getByText('row 605', { exact: true })).toBeInViewport()
})

it('puts the next entry into the shortest of three columns', async () => {
  // The first three rows fill the columns with 120, 60 and 90 px. The fourth belongs under the 60,
  // so it shares its left edge with row 1.
  const { screen } = await open([firstPage(4)], { type: QVScrollViewType.waterfall, heights: [120, 60, 90, 50] })
  const left = (name: string) => screen.getByText(name).element().getBoundingClientRect().left
  await expect.element(screen.getByText('row 3')).toBeVisible()
  await expect.poll(() => left('row 3')).toBe(left('row 1'))
})
