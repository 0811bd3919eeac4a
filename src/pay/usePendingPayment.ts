import { useEffect, useEffectEvent } from 'react'
import type { OrderDetail } from '@/models/OrderDetail'

const pause = 5000

/**
 * Calls `ask` again and again while `isWaiting`, for the first time after `delay` milliseconds. Each pause begins when the answer has
 * come: on a slow network, the next question would replace the one before, and no answer would ever count.
 */
export function useRepeatedly(isWaiting: boolean, ask: () => Promise<unknown>, delay = pause) {
  const askNow = useEffectEvent(ask)
  useEffect(() => {
    if (!isWaiting) return
    let isOver = false
    let timer = setTimeout(repeat, delay)
    async function repeat() {
      await askNow()
      if (!isOver) timer = setTimeout(repeat, pause)
    }
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [isWaiting, delay])
}

/**
 * Loads an order again and again while its payment waits for a confirmation: an event tells when the payment has arrived, but none tells
 * that it never will, as after a connection that broke on the way to the payment app.
 */
export function usePendingPayment(order: OrderDetail | undefined, reload: () => Promise<unknown>) {
  useRepeatedly(order?.isConfirming === true, reload)
}
