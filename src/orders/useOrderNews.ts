import { useEffect, useEffectEvent } from 'react'
import { auditTime, merge } from 'rxjs'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from '@/core/eventBus'

/** For lists of orders: one of them has taken a step, by whomever. Ten cards at once are one piece of news. */
export function useOrderNews(listener: () => void) {
  const onNews = useEffectEvent(listener)
  useEffect(() => {
    const steps = merge(
      eventBus.on(OrderCardEvent),
      eventBus.on(OrderChangedEvent),
      eventBus.on(OrderPhotosChangedEvent),
    )
    const subscription = steps.pipe(auditTime(200)).subscribe(() => onNews())
    return () => subscription.unsubscribe()
  }, [])
}
