import { useEffect, useEffectEvent } from 'react'
import { auditTime, filter, merge } from 'rxjs'
import { LoadEvent } from '@/core/bloc/events'
import { PagedListBloc, type PagedListOptions } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { wholeList } from '@/core/bloc/wholeList'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from '@/core/eventBus'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'
import { appLifecycle } from '@/platform/appWindow'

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

/** The holder of a list of orders, or of what belongs to each of them. It loads anew by itself. */
export function useOrderList<Entry extends Pick<OrderDetail, 'order_id' | 'status'> = OrderDetail>(
  fetch: () => Promise<Entry[] | undefined>,
  options: Omit<PagedListOptions<Entry>, 'idOf'> = {},
): PagedListBloc<Entry> {
  const bloc = useOwned(
    () =>
      new PagedListBloc(wholeList(fetch), '', {
        keepsRows: !options.arrange,
        ...options,
        idOf: ({ order_id }: Entry) => order_id,
      }),
  )
  useOrderNews(() => bloc.add(new LoadEvent()))
  // Before the list comes anew, for nobody should wonder whether his step was taken.
  useEvent(OrderChangedEvent, ({ orderId, status }) => {
    if (orderId) bloc.amend(orderId, { status } as Partial<Entry>)
  })
  return bloc
}
