import { useEffect, useEffectEvent } from 'react'
import { auditTime, filter, merge } from 'rxjs'
import { appLifecycle } from '@/platform/appWindow'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from './eventBus'

/**
 * Somebody has taken a step. After some time away many cards come at once: they are one piece of news. None of them waits for a
 * phone that slept while its user took a step on another.
 */
export const orderNews = merge(
  eventBus.on(OrderCardEvent),
  eventBus.on(OrderChangedEvent),
  eventBus.on(OrderPhotosChangedEvent),
  appLifecycle.pipe(filter((change) => change === 'resumed')),
).pipe(auditTime(300))

/** Calls whenever an order of the signed-in user may have changed. */
export function useOrderNews(listener: () => void) {
  const onNews = useEffectEvent(listener)
  useEffect(() => {
    const subscription = orderNews.subscribe(() => onNews())
    return () => subscription.unsubscribe()
  }, [])
}
