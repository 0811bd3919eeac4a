/*
 * Fills the main customer's wish list, giving each wish a time from the diary or one that an order
 * holds already. It must run after plantOrders, whose plans it searches for that order.
 */
import { day } from '../clock.ts'
import { shootOf } from '../orders/freeTimes.ts'
import type { Series } from '../tables/series.ts'
import type { Garden } from './garden.ts'
import { mainCustomer } from './plantOrders.ts'

/** The wish list of the main customer: one series that can be booked, and one for each reason why not. */
export function plantWishes({ store, now, diary, orders }: Garden) {
  const { entries, wishes } = store.tables
  const wish = (seriesId: string, days: number, taken?: number) => {
    const series = entries.get(seriesId) as Series
    const [item] = series.form.packages
    if (!item) return
    const beginsAt = taken ?? diary.take(series, item, now + days * day, days > 0 ? 1 : -1)
    const shoot = shootOf(series.form, item, beginsAt)
    // Adding the number of wishes so far sets them one millisecond apart, so their order stays
    // definite.
    wishes.put({
      username: mainCustomer,
      seriesId,
      packageNum: item.num,
      ...shoot,
      at: now - 20 * day + wishes.all().length,
    })
  }
  // In plantOrders, such bookings of s1036 are asked for 8, 15 and 23 days ahead.
  const others = orders.find(
    ({ seriesId, customer, beginsAt }) => seriesId === 's1036' && customer !== mainCustomer && beginsAt > now + 7 * day,
  )
  wish('s1041', 40)
  wish('s1042', 44)
  wish('s1014', -6)
  wish('s1036', 0, others?.beginsAt)
  wish('s1027', 35)
}
