import { BehaviorSubject } from 'rxjs'
import { eventBus, ShowTabEvent } from '@/core/eventBus'

/** The tabs of the main page, by their places. */
export const MainTab = { home: 0, circles: 1, messages: 2, orders: 3, own: 4 } as const

/** How much is new on each tab, by its index. Kept here: the news may come before the page that shows it. */
export const badges = new BehaviorSubject<Readonly<Record<number, number>>>({})

/** What is new of followed users has the second badge. It shows beside their feed, on the home page. */
export const followBadge = MainTab.circles

export const showTab = (index: number) => eventBus.fire(new ShowTabEvent(index))

/** So much is new on a tab. 0: the user has tapped the tab, or seen all. */
export const setBadge = (index: number, value: number) => badges.next({ ...badges.value, [index]: value })
