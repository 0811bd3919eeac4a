import { BehaviorSubject } from 'rxjs'
import { eventBus, ShowTabEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'

/** The indexes of the main page's tabs. */
export const MainTab = { home: 0, circles: 1, messages: 2, orders: 3, own: 4 } as const

/** How much is new on each tab, by its index. It is kept here because news may come before the main page opens. */
export const badges = new BehaviorSubject<Readonly<Record<number, number>>>({})

/** The badge for news of followed users. It has the index of the second tab, but is shown on the home page, beside their feed. */
export const followBadge = MainTab.circles

export function showTab(index: number) {
  // At once, because the event arrives a moment later: a request that starts now belongs to the new tab.
  navigator.mainTab = index
  eventBus.fire(new ShowTabEvent(index))
}

/** Sets how much is new on a tab. 0 removes its badge. */
export const setBadge = (index: number, value: number) => badges.next({ ...badges.value, [index]: value })
