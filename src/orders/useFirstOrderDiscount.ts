import { useEffect, useEffectEvent, useState } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { firstOrderPercent } from '@/agreed/prices'
import { useOrderNews } from '@/core/orderNews'
import { ApiClient } from '@/net/ApiClient'
import type { BookingRequest } from './bookingRequest'

/**
 * How much of the price is left after the first-order discount, in percent. Asks the server again after each order, because only the first
 * one gets it. Undefined until the server has answered.
 */
export function useFirstOrderDiscount({ activity_type, spu_id }: BookingRequest) {
  const isClaimed = activity_type === BookingSource.firstOrder
  const [percentLeft, setPercentLeft] = useState(isClaimed ? undefined : 100)

  const ask = async () => {
    if (!isClaimed) return
    const { ok, data } = await ApiClient.get('/activity/a4_is_first_order/', { spu_id })
    if (ok) setPercentLeft(data === '1' ? firstOrderPercent : 100)
  }
  // Ask at the start, too: the series page may have been opened before the last order.
  const askFirst = useEffectEvent(ask)
  useEffect(() => {
    askFirst()
  }, [])
  useOrderNews(ask)

  return { percentLeft, askAgain: ask }
}
