import type { ReactNode } from 'react'
import { Subject } from 'rxjs'
import { isIos } from '@/platform/isIos'
import { BackStack, type Layer } from './BackStack'
import { type RouteName, RouteTable } from './RouteTable'

export enum PageRouteType {
  fade,
  rightToLeft,
  leftToRight,
  upToDown,
  downToUp,
  scale,
  rotate,
  rightToLeftWithFade = 8,
  leftToRightWithFade,
  cupertino,
}

export enum NaviOPType {
  push,
  pop,
}

/**
 * Which arguments each name takes. A page adds its props beside its component, so callers are checked without importing it:
 *
 *     declare module '@/core/navigator' {
 *       interface RouteArguments { '/chatPage': ChatPageArguments }
 *     }
 *
 * A page that takes none adds nothing.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the pages
export interface RouteArguments {}

/** The result that a page closes with, declared in the same way. `undefined`: the user left the page without one. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the pages
export interface RouteResults {}

type ResultOf<Name> = Name extends keyof RouteResults ? RouteResults[Name] | undefined : unknown

export type ArgumentsOf<Name extends RouteName> = Name extends keyof RouteArguments ? RouteArguments[Name] : undefined

/** Arguments may be left out where none of them is required. */
type Rest<Arguments> = undefined extends Arguments
  ? [args?: Arguments]
  : object extends Arguments
    ? [args?: Arguments]
    : [args: Arguments]

/** Name and arguments of an open page. */
export interface RouteArgs {
  readonly name: string
  readonly arguments: Record<string, unknown>
}

/** How a page looks and moves. */
export interface PageLook {
  readonly page: ReactNode
  readonly transition: PageRouteType
  /** Milliseconds of the transition, the same for opening and closing. */
  readonly duration: number
  /** The page below shows through. */
  readonly isTransparent?: boolean
  /** Milliseconds before the transition begins. The page is mounted already, and can load unseen. */
  readonly delay?: number
}

/** One page of the stack. */
export interface OpenPage extends PageLook {
  readonly key: number
  readonly settings: RouteArgs
  /** Closed, but still drawn: it moves `away`, or stays until the page that replaced it has `covered` it. */
  readonly leaving?: 'away' | 'covered'
  /** Its opening transition has ended: it covers the pages below. */
  readonly arrived?: boolean
  readonly finish: (result: unknown) => void
}

/** The user leaves a page for another one: it was closed (`pop`, also when it was replaced), or covered (`push`). */
export interface Navigation {
  leaving: RouteArgs
  arriving: RouteArgs
  operation: NaviOPType
}

type Generate = (settings: RouteArgs) => PageLook

/** How a page without a name opens. */
type PushPageOptions = Partial<Pick<PageLook, 'transition' | 'isTransparent'>>

/** Such a page slides up, and the page below does not move. */
export const isDialog = ({ transition }: Pick<PageLook, 'transition'>) => transition === PageRouteType.downToUp

export const usualDuration = (transition: PageRouteType) => (isDialog({ transition }) ? 300 : 400)

/** A swipe from the left edge leads back. */
export const hasSwipeBack = ({ transition }: PageLook) =>
  transition === PageRouteType.cupertino || transition === PageRouteType.rightToLeft

/**
 * Opens and closes pages.
 *
 * The stack in memory is the source of truth, and changes synchronously, because `pop(); push(…)` in one go is common. The
 * browser's history follows later (see `BackStack`).
 */
class AppNavigator {
  private stack: OpenPage[] = []
  /** The pages to draw: the stack, and closed pages that are still visible. */
  private shown: readonly OpenPage[] = []
  private nextKey = 1
  private generate: Generate = () => {
    throw new Error('Call navigator.start() before opening a page')
  }
  private readonly listeners = new Set<() => void>()
  private readonly back = new BackStack((animated) => this.onUserBack(animated))
  private readonly navigationSubject = new Subject<Navigation>()
  private tab = 0

  /** Emits at once for each page that the user leaves, also for each of several that close together. */
  readonly navigations = this.navigationSubject.asObservable()

  /** Called once at start-up: opens the first page. */
  start(generate: Generate, first: RouteName) {
    this.generate = generate
    this.stack = []
    this.shown = []
    this.back.start()
    this.open({ name: first, arguments: {} }, generate({ name: first, arguments: {} }))
  }

  /** The result of the promise is what the page hands to `pop`. */
  push<Name extends RouteName>(name: Name, ...[args]: Rest<ArgumentsOf<Name>>): Promise<ResultOf<Name>> {
    const settings = { name, arguments: (args ?? {}) as Record<string, unknown> }
    return this.open(settings, this.generate(settings)) as Promise<ResultOf<Name>>
  }

  pushPage(page: ReactNode, options: PushPageOptions = {}): Promise<unknown> {
    const { transition = isIos() ? PageRouteType.cupertino : PageRouteType.fade, isTransparent } = options
    const settings = { name: `/${this.nextKey}`, arguments: {} }
    return this.open(settings, { page, transition, duration: usualDuration(transition), isTransparent })
  }

  /** Puts a page in the place of the one on top. */
  replace<Name extends RouteName>(name: Name, ...[args]: Rest<ArgumentsOf<Name>>): Promise<unknown> {
    const settings = { name, arguments: (args ?? {}) as Record<string, unknown> }
    const old = this.stack.at(-1)
    return this.open(settings, this.generate(settings), old ? [old] : [])
  }

  /** The same, but the transition begins `delay` milliseconds later. */
  replaceAfter(delay: number, name: RouteName): Promise<unknown> {
    const settings = { name, arguments: {} }
    return this.open(settings, { ...this.generate(settings), delay }, this.stack.slice(-1))
  }

  /** Opens a page and closes those below it, down to the first for which `keep` returns true. */
  pushAndRemoveUntil<Name extends RouteName>(
    name: Name,
    keep: (page: RouteArgs) => boolean,
    ...[args]: Rest<ArgumentsOf<Name>>
  ): Promise<unknown> {
    const settings = { name, arguments: (args ?? {}) as Record<string, unknown> }
    const last = this.stack.findLastIndex((page) => keep(page.settings))
    return this.open(settings, this.generate(settings), this.stack.slice(last + 1))
  }

  /** Closes the page on top with a result; `pop<'/addPlacePage'>(place)` has it checked. The first page stays. */
  pop<Name = unknown>(result?: ResultOf<Name>) {
    this.close(1, result)
  }

  /** Closes pages until one fits; the first page stays in any case. */
  popUntil(fits: (page: RouteArgs) => boolean) {
    const target = Math.max(
      0,
      this.stack.findLastIndex((page) => fits(page.settings)),
    )
    this.close(this.stack.length - 1 - target, undefined)
  }

  /** Closes all pages above the main one, once the task that they were opened for is done. */
  popToMain() {
    this.popUntil(({ name }) => name === RouteTable.mainTabPage)
  }

  /** The tab that the main page shows. */
  get mainTab() {
    return this.tab
  }

  set mainTab(index: number) {
    this.tab = index
    this.tellListeners()
  }

  get canPop() {
    return this.stack.length > 1
  }

  get top(): OpenPage | undefined {
    return this.stack.at(-1)
  }

  /** The open pages, the first one lowest. */
  get pages(): readonly RouteArgs[] {
    return this.stack.map((page) => page.settings)
  }

  /**
   * Adds a handler for Back, for pages that ask before they are left. It is called while its page is on top, the newest one
   * first. When it returns true, the page stays open. Call the result to remove the handler.
   */
  onBack(handler: () => boolean, owner = this.top?.key ?? 0): () => void {
    return this.back.addGuard(owner, handler)
  }

  /** Adds a dialog or sheet over a page: Back closes only that, and it closes with the page. Call the result once it has closed. */
  openLayer(layer: Layer): () => void {
    return this.back.addLayer(this.top?.key ?? 0, layer)
  }

  /** Takes the query of the launching link out of the address bar. */
  clearAddress() {
    this.back.clearAddress()
  }

  /** Whether a swipe may close the page: it is on top, not the first, and has no handler for Back and no open dialog. */
  canSwipe(page: OpenPage) {
    return this.canPop && this.top?.key === page.key && hasSwipeBack(page) && !this.back.isGuarded(page.key)
  }

  // For `AppPageRoute`, which draws the pages.

  /** Calls `listener` when the pages to draw or the main tab change. */
  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  getShown = (): readonly OpenPage[] => this.shown

  /** Call it when the opening transition has ended: the pages that this one replaced are covered now, and are removed. */
  hasArrived(page: OpenPage) {
    const place = this.shown.findIndex((other) => other.key === page.key)
    this.show(
      this.shown
        .filter((other, index) => index > place || other.leaving !== 'covered')
        .map((other) => (other.key === page.key ? { ...other, arrived: true } : other)),
    )
  }

  /** Call it when the closing transition has ended: the page is removed from the screen. */
  hasLeft(page: OpenPage) {
    this.show(this.shown.filter((other) => other.key !== page.key))
  }

  /** Closes a page that the user has swiped out of sight: no transition is left to play. */
  popSwiped() {
    this.close(1, undefined, false)
  }

  private open(settings: RouteArgs, look: PageLook, replaced: OpenPage[] = []): Promise<unknown> {
    const before = this.stack.at(-1)
    return new Promise((resolve) => {
      const page: OpenPage = { ...look, key: this.nextKey++, settings, finish: resolve }
      const gone = new Set(replaced.map((old) => old.key))
      this.stack = [...this.stack.filter((old) => !gone.has(old.key)), page]
      // Replaced pages stay below the new one until it covers them.
      this.show([...this.shown.map((old) => (gone.has(old.key) ? { ...old, leaving: 'covered' as const } : old)), page])
      for (const old of replaced) {
        this.back.forget(old.key)
        old.finish(undefined)
      }
      this.back.follow(this.stack.length - 1)
      if (replaced.length > 0) this.tellClosed(replaced, settings)
      else if (before) {
        this.navigationSubject.next({ leaving: before.settings, arriving: settings, operation: NaviOPType.push })
      }
    })
  }

  private close(count: number, result: unknown, animated = true) {
    const closed = this.stack.slice(Math.max(1, this.stack.length - count))
    const top = closed.at(-1)
    if (!top) return
    this.stack = this.stack.slice(0, this.stack.length - closed.length)
    const gone = new Set(closed.map((page) => page.key))
    // Only the top page plays its transition. Closed pages below it vanish at once, and so do pages that it was replacing: it
    // will no longer cover them.
    this.show(
      this.shown
        .filter((page) => page.leaving !== 'covered' && (!gone.has(page.key) || (animated && page.key === top.key)))
        .map((page) => (page.key === top.key ? { ...page, leaving: 'away' as const } : page)),
    )
    for (const page of closed) this.back.forget(page.key)
    for (const page of closed.toReversed()) page.finish(page === top ? result : undefined)
    this.back.follow(this.stack.length - 1)
    const arriving = this.stack.at(-1)
    if (arriving) this.tellClosed(closed, arriving.settings)
  }

  private tellClosed(pages: readonly OpenPage[], arriving: RouteArgs) {
    for (const { settings } of pages.toReversed()) {
      this.navigationSubject.next({ leaving: settings, arriving, operation: NaviOPType.pop })
    }
  }

  private onUserBack(animated: boolean) {
    if (this.back.consume(this.top?.key ?? 0)) return
    this.close(1, undefined, animated)
  }

  private show(pages: readonly OpenPage[]) {
    this.shown = pages
    this.tellListeners()
  }

  private tellListeners() {
    for (const listener of this.listeners) listener()
  }
}

/** Hides the browser's own `navigator` where it is imported: write `window.navigator` there. */
export const navigator = new AppNavigator()
