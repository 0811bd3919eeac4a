import { useEffect, useState } from 'react'
import { ApiClient } from '@/net/ApiClient'
import { SeriesActivityType } from '@/works/directSaleRecord'
import type { BookingRequest } from './bookingRequest'
import type { ShootTime } from './shootTime'

/** In milliseconds. So long a price waits for the answer. */
const patience = 2000

/** Whether the server will grant the discount on a first order, also to somebody who has just booked and comes back. */
export function useFirstOrderDiscount({ activity_type, spu_id }: BookingRequest, shoot: ShootTime | undefined) {
  const isClaimed = activity_type === SeriesActivityType.Activity_4
  /** Unset until the answer: nobody should read a price that goes up again. */
  const [isFirst, setFirst] = useState<boolean>()
  const [booked, setBooked] = useState<ShootTime>()

  // The page of the series may have been open since before the last order.
  useEffect(() => {
    if (!isClaimed) return
    const believe = () => setFirst((known) => known ?? true)
    const timer = setTimeout(believe, patience)
    ApiClient.get('/activity/a4_is_first_order/', { spu_id }).then(({ ok, data }) =>
      ok ? setFirst(data === '1') : believe(),
    )
    return () => clearTimeout(timer)
  }, [isClaimed, spu_id])

  // Another choice takes the place of an unpaid order that it overlaps. Beside that one, it would be the second.
  const isBeside = booked && shoot && (booked.end <= shoot.begin || shoot.end <= booked.begin)
  return { isKnown: !isClaimed || isFirst !== undefined, hasDiscount: isClaimed && isFirst && !isBeside, setBooked }
}
