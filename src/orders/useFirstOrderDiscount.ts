import { useEffect, useEffectEvent, useState } from 'react'
import { Activity } from '@/agreed/Activity'
import type { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import type { BookingRequest } from './bookingRequest'
import { OrderApi } from './OrderApi'
import type { ShootTime } from './shootTime'
import { useOrderNews } from './useOrderList'

/** In milliseconds. So long a price waits for the answer. */
const patience = 2000
const orYes = (isFirst = true) => isFirst

/** Whether the server will grant the discount on a first order, also to somebody who has just booked and comes back. */
export function useFirstOrderDiscount({ activity_type, spu_id }: BookingRequest, shoot: ShootTime | undefined) {
  const isClaimed = activity_type === Activity.firstOrder
  /** Unset until the answer: nobody should read a price that goes up again. */
  const [isFirst, setFirst] = useState<boolean>()
  const [unpaid, setUnpaid] = useState<readonly OrderDetail[]>([])

  const ask = async () => {
    if (!isClaimed) return
    const [answer, orders] = await Promise.all([
      ApiClient.get('/activity/a4_is_first_order/', { spu_id }),
      OrderApi.fetchUnpaid(),
    ])
    if (orders) setUnpaid(orders)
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

  // Another choice takes the place of an unpaid order that it overlaps. Beside that one, it would be the second.
  const isBeside = ({ begin_datetime = '', end_datetime = '' }: OrderDetail) =>
    shoot !== undefined && (end_datetime <= shoot.begin || shoot.end <= begin_datetime)
  return {
    isKnown: !isClaimed || isFirst !== undefined,
    hasDiscount: isClaimed && isFirst && !unpaid.some(isBeside),
    askAgain: ask,
  }
}
