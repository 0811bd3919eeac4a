import { useEffect, useEffectEvent, useState } from 'react'
import { BookingSource } from '@/agreed/BookingSource'
import { useOrderNews } from '@/core/orderNews'
import { ApiClient } from '@/net/ApiClient'
import type { BookingRequest } from './bookingRequest'

/** In milliseconds. So long a price waits for the answer. */
const patience = 2000
const orYes = (isFirst = true) => isFirst

/** Whether the server will grant the discount on a first order, also to somebody who has just booked and comes back. */
export function useFirstOrderDiscount({ activity_type, spu_id }: BookingRequest) {
  const isClaimed = activity_type === BookingSource.firstOrder
  /** Unset until the answer: nobody should read a price that goes up again. */
  const [isFirst, setFirst] = useState<boolean>()

  const ask = async () => {
    if (!isClaimed) return
    const answer = await ApiClient.get('/activity/a4_is_first_order/', { spu_id })
    setFirst(answer.ok ? answer.data === '1' : orYes)
  }
  // The page of the series may have been open since before the last order.
  const askFirst = useEffectEvent(ask)
  useEffect(() => {
    askFirst()
    const timer = setTimeout(() => setFirst(orYes), patience)
    return () => clearTimeout(timer)
  }, [])
  useOrderNews(ask)

  return { isKnown: !isClaimed || isFirst !== undefined, hasDiscount: isClaimed && isFirst, askAgain: ask }
}
