import { useMemo, useState } from 'react'
import { isBlocked, isOutside } from '@/ui/visual/bookingRules'
import { type BookingOffer, type BookingRequest, rulesFor } from './bookingRequest'
import { isOfDays, shootTime } from './shootTime'

/** The chosen package, day and start of a booking. What is no longer offered counts as not chosen. */
export function useShootChoice({ wish, full_days }: BookingRequest, { packages, hours, rules: all }: BookingOffer) {
  const [num, setNum] = useState(Number(wish?.sku_id))
  const [chosenDay, setDay] = useState(wish?.begin_datetime?.slice(0, 10))
  const [start, setStart] = useState(wish?.begin_datetime?.slice(11, 16))

  const item = packages.find((one) => one.num === num) ?? packages[0]
  const rules = useMemo(() => (item ? rulesFor(item, all, full_days?.[`${item.num}`]) : all), [item, all, full_days])
  const isFree = chosenDay && !isOutside(chosenDay, rules) && !isBlocked(chosenDay, rules)
  const day = isFree ? chosenDay : undefined
  // A package of days begins with the working hours, whatever start was chosen. The next package keeps that start.
  if (item && isOfDays(item) && start && start !== hours.opens) setStart(hours.opens)
  const shoot = item && shootTime(item, hours, day, start)
  return { item, rules, chosenDay, day, start, shoot, setNum, setDay, setStart }
}
