import { useEffect, useEffectEvent, useState } from 'react'
import { Answer } from '@/agreed/answers'
import { OrderApi } from '@/orders/OrderApi'
import { showToast } from '@/platform/showToast'

const pause = 5000

/**
 * Whether a payment waits for its confirmation. Polls the server until it knows: an event tells when the payment has arrived, but none
 * tells that it never will, as after a connection that broke on the way to the payment app.
 */
export function usePendingPayment(orderId: string, reload: () => Promise<unknown>) {
  const [isPending, setPending] = useState(false)
  const loadOrder = useEffectEvent(reload)
  useEffect(() => {
    if (!isPending) return
    let isOver = false
    const ask = async () => {
      const { ok, ret, isUnanswered, reason } = await OrderApi.payOrder(orderId)
      if (isOver || isUnanswered || ret === Answer.outdated) return
      await loadOrder()
      setPending(false)
      if (!ok) showToast(reason)
    }
    const timer = setInterval(ask, pause)
    return () => {
      isOver = true
      clearInterval(timer)
    }
  }, [isPending, orderId])
  return [isPending, setPending] as const
}
