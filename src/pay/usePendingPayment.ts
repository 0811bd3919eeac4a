import { useEffect, useEffectEvent } from 'react'
import type { OrderDetail } from '@/models/OrderDetail'

const pause = 5000

/**
 * Loads an order again and again while its payment waits for a confirmation: an event tells when the payment has arrived, but none tells
 * that it never will, as after a connection that broke on the way to the payment app.
 */
export function usePendingPayment(order: OrderDetail | undefined, reload: () => Promise<unknown>) {
  const isPending = order?.isConfirming
  const loadOrder = useEffectEvent(reload)
  useEffect(() => {
    if (!isPending) return
    const timer = setInterval(() => loadOrder(), pause)
    return () => clearInterval(timer)
  }, [isPending])
}
