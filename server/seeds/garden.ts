import { day, hour, midnightBefore } from '../clock.ts'
import type { Chance } from '../drawing/chance.ts'
import type { Ids } from '../store/ids.ts'
import type { Store } from '../store/store.ts'
import type { Diary } from './diary.ts'
import type { OrderPlan } from './playOrders.ts'

/** What all functions that write the demo data work with. */
export interface Garden {
  store: Store
  now: number
  ids: Ids
  chance: Chance
  diary: Diary
  /** Orders to create by `playPast`, once all other demo data are written. */
  orders: OrderPlan[]
}

/** A time `days` ago, in the daytime. Times of today keep their order, whatever the hour of the first start. */
export function daysAgo({ now, chance }: Garden, days: number): number {
  const midnight = midnightBefore(now - days * day)
  const end = Math.min(midnight + 23 * hour, now)
  const begin = midnight + (end < midnight + 8 * hour ? 0 : 7 * hour)
  return Math.floor(chance.between(begin, end))
}
