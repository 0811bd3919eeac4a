import { useState } from 'react'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { useOrderList } from '@/orders/useOrderList'
import { daysAgo, ScheduleDay } from './ScheduleEntry'

/** Shoots of this many last days are fetched at every load. */
const recentDays = 60

/**
 * All shoots of a photographer. Older ones may be thousands, and hardly change: they load once, after the recent ones, and again when the
 * user pulls the list down.
 */
export function useScheduleList() {
  const [kept] = useState(() => ({
    since: daysAgo(recentDays) ?? '',
    past: undefined as OrderDetail[] | undefined,
  }))
  const { since } = kept
  const isRecent = ({ begin_datetime = '' }: OrderDetail) => begin_datetime >= since

  async function loadPast() {
    const answer = await OrderApi.fetchScheduleOrders({ before: since })
    if (!answer) return undefined
    const past = answer.filter((order) => !isRecent(order))
    kept.past = past
    bloc.change((orders) => [...past, ...orders.filter(isRecent)])
    return past
  }

  const bloc = useOrderList(
    async () => {
      const recent = (await OrderApi.fetchScheduleOrders({ since }))?.filter(isRecent)
      if (!recent || kept.past) return recent && [...(kept.past ?? []), ...recent]
      const past = loadPast()
      // Without recent shoots, wait for the older ones: else the schedule would be shown as empty.
      return recent.length > 0 ? recent : past
    },
    { arrange: ScheduleDay.buildDays },
  )
  const forgetPast = () => {
    kept.past = undefined
  }
  return { bloc, forgetPast }
}
