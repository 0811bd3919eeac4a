import type { RefObject } from 'react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { play } from './pageMotion'
import type { TabController } from './TabController'

/**
 * The scroll positions of the pages below a sticky tab row. The pages share one scroller, so the position of each is kept here
 * while another one is shown.
 */
export class PagePlaces {
  private readonly places = new Map<number, number>()
  private scrolled = 0

  constructor(
    private readonly tabs: TabController,
    private readonly scroller: RefObject<HTMLElement | null>,
    /** Begins with the tab row. */
    private readonly section: RefObject<HTMLElement | null>,
    private readonly isUnderBar = false,
  ) {}

  /** Notes the present scroll position. */
  follow() {
    this.scrolled = this.scroller.current?.scrollTop ?? 0
    this.places.set(this.tabs.state.index, this.depth)
    // One pixel less: `offsetTop` is rounded, `scrollTop` is not.
    this.section.current?.toggleAttribute('data-stuck', this.scrolled > 0 && this.scrolled > this.headerHeight - 1)
  }

  /** Scrolls to where the page was left. The header stays where it is if the page was at its top. */
  restore(page: number) {
    const place = this.depthOf(page)
    const seen = this.headerHeight - this.scrolled
    if (place === 0 && seen >= 0) return
    this.scrolled = this.headerHeight + place
    if (this.scroller.current) this.scroller.current.scrollTop = this.scrolled
    if (seen > 0) this.showHeaderGoing(seen)
  }

  /** Virtual lists measure on scroll events, so they need one when they have moved in another way. */
  tellLists() {
    this.scroller.current?.dispatchEvent(new Event('scroll'))
  }

  /** The top offset of a page that is shown beside the chosen one, so that it appears at its own scroll position. */
  topOf(page: number): number {
    return this.depth - this.depthOf(page)
  }

  /** `restore` has scrolled the header away in one jump. Animates header and section from where they were. */
  private showHeaderGoing(seen: number) {
    const section = this.section.current
    const header = section?.previousElementSibling
    if (!section || !(header instanceof HTMLElement)) return
    const rise = (element: HTMLElement, end: number) =>
      play(element, [{ transform: `translateY(${end + seen}px)` }, { transform: `translateY(${end}px)` }], 300)
    const movements = [rise(header, this.depth), rise(section, 0)]
    Promise.all(movements.map(({ finished }) => finished)).then(() => {
      for (const movement of movements) movement.cancel()
      this.tellLists()
    })
  }

  private depthOf(page: number) {
    return this.places.get(page) ?? 0
  }

  private get depth() {
    return Math.max(0, this.scrolled - this.headerHeight)
  }

  /** The scroll distance after which the header is out of sight. */
  private get headerHeight() {
    return (this.section.current?.offsetTop ?? 0) - (this.isUnderBar ? 0 : ScreenMetrics.topInset)
  }
}
