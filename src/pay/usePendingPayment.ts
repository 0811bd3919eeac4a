import { useEffect, useEffectEvent, useState } from 'react'
import { Answer } from '@/agreed/answers'
import { OrderApi } from '@/orders/OrderApi'
import { showToast } from '@/platform/showToast'

const pause = 5000

/**
 * Whether a payment waits for the provider's word. A card tells when he has the money, but none tells when he has not, as after a
 * line that broke on the way to the cashier: so the server is asked until it knows.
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
