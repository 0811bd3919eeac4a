import type { RefObject } from 'react'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { play } from './pageMotion'
import type { TabController } from './TabController'

/**
 * How far each page has been scrolled below a tab row that sticks. The pages share one scroller, so their places are kept
 * here while another one is shown.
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

  /** The scroller has moved. */
  follow() {
    this.scrolled = this.scroller.current?.scrollTop ?? 0
    this.places.set(this.tabs.state.index, this.depth)
    // Heights are whole numbers, places are not.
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

  /** Lists draw what is near the screen, so they have to hear when they lie somewhere else. */
  tellLists() {
    this.scroller.current?.dispatchEvent(new Event('scroll'))
  }

  /** Where a page has to begin beside the chosen one, so that it is seen at its own place. */
  topOf(page: number): number {
    return this.depth - this.depthOf(page)
  }

  /** The header has jumped out of sight. So it is seen on its way, with all that comes up behind it. */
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

  /** How far it takes to scroll the header away. */
  private get headerHeight() {
    return (this.section.current?.offsetTop ?? 0) - (this.isUnderBar ? 0 : ScreenMetrics.topInset)
  }
}
