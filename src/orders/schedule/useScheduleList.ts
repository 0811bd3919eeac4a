import { useState } from 'react'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { useOrderList } from '@/orders/useOrderList'
import { daysAgo, ScheduleDay } from './ScheduleEntry'

/** So many days back, shoots are read anew each time. */
const recentDays = 60

/**
 * All shoots of a photographer. Those of long ago may be thousands, and hardly change: they come once, behind the others, and
 * again when somebody pulls the list down.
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
      // Nothing lately is no empty schedule yet.
      return recent.length > 0 ? recent : past
    },
    { arrange: ScheduleDay.buildDays },
  )
  const forgetPast = () => {
    kept.past = undefined
  }
  return { bloc, forgetPast }
}
