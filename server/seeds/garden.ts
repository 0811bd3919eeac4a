import type { Chance } from '../chance.ts'
import { day, minute } from '../clock.ts'
import type { Ids } from '../ids.ts'
import type { Store } from '../store.ts'

/** What the planting of the demo data works with. */
export interface Garden {
  store: Store
  now: number
  ids: Ids
  chance: Chance
}

/** A moment so many days ago, at an hour when people are awake. */
export function daysAgo({ now, chance }: Garden, days: number): number {
  const date = new Date(now - days * day)
  date.setHours(chance.whole(7, 22), chance.whole(0, 59), chance.whole(0, 59), 0)
  return Math.min(date.getTime(), now - chance.whole(5, 60) * minute)
}
