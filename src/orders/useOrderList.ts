import { useEffect } from 'react'
import { auditTime, merge } from 'rxjs'
import { LoadEvent } from '@/core/bloc/events'
import { PagedListBloc, type PagedListOptions } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from '@/core/eventBus'
import type { OrderDetail } from '@/models/OrderDetail'

/** Somebody has taken a step. After some time away many cards come at once: they are one piece of news. */
const orderNews = merge(
  eventBus.on(OrderCardEvent),
  eventBus.on(OrderChangedEvent),
  eventBus.on(OrderPhotosChangedEvent),
).pipe(auditTime(300))

/** The holder of a list of orders, which comes whole, and anew whenever one may have changed. */
export function useOrderList(
  fetch: () => Promise<OrderDetail[] | undefined>,
  options: Omit<PagedListOptions<OrderDetail>, 'idOf'> = {},
): PagedListBloc<OrderDetail> {
  const bloc = useOwned(() => {
    const source = {
      async fetchPage() {
        const entries = await fetch()
        return entries && { entries, count: entries.length }
      },
    }
    return new PagedListBloc(source, '', { ...options, idOf: (order) => order.order_id })
  })
  useEffect(() => {
    const subscription = orderNews.subscribe(() => bloc.add(new LoadEvent()))
    return () => subscription.unsubscribe()
  }, [bloc])
  return bloc
}
