import { useEffect, useEffectEvent, useState } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { firstOrderPercent } from '@/agreed/prices'
import { useOrderNews } from '@/core/orderNews'
import { ApiClient } from '@/net/ApiClient'
import type { BookingRequest } from './bookingRequest'

/**
 * What the discount on a first order leaves of the price, in percent. The server is asked again after each order, for only one has it.
 * Unset as long as there is no answer.
 */
export function useFirstOrderDiscount({ activity_type, spu_id }: BookingRequest) {
  const isClaimed = activity_type === BookingSource.firstOrder
  const [percentLeft, setPercentLeft] = useState(isClaimed ? undefined : 100)

  const ask = async () => {
    if (!isClaimed) return
    const { ok, data } = await ApiClient.get('/activity/a4_is_first_order/', { spu_id })
    if (ok) setPercentLeft(data === '1' ? firstOrderPercent : 100)
  }
  // The page of the series may have been open since before the last order.
  const askFirst = useEffectEvent(ask)
  useEffect(() => {
    askFirst()
  }, [])
  useOrderNews(ask)

  return { percentLeft, askAgain: ask }
}
