import { useEffect, useEffectEvent } from 'react'
import { auditTime, filter, merge } from 'rxjs'
import { appLifecycle } from '@/platform/appWindow'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from './eventBus'

/**
 * Emits when an order of the signed-in user may have changed. Throttled, because many cards arrive at once after some time offline.
 * Steps that the user takes on another phone are announced to connected phones only. A phone that was asleep misses them, so coming
 * back to the app counts as news, too.
 */
export const orderNews = merge(
  eventBus.on(OrderCardEvent),
  eventBus.on(OrderChangedEvent),
  eventBus.on(OrderPhotosChangedEvent),
  appLifecycle.pipe(filter((change) => change === 'resumed')),
).pipe(auditTime(300))

/** Calls `listener` whenever an order of the signed-in user may have changed. */
export function useOrderNews(listener: () => void) {
  const onNews = useEffectEvent(listener)
  useEffect(() => {
    const subscription = orderNews.subscribe(() => onNews())
    return () => subscription.unsubscribe()
  }, [])
}
