import { useEffect, useEffectEvent } from 'react'
import { auditTime, merge } from 'rxjs'
import { LoadEvent } from '@/core/bloc/events'
import { PagedListBloc, type PagedListOptions, type PageSource } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { eventBus, OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from '@/core/eventBus'
import type { OrderDetail } from '@/models/OrderDetail'

/** Somebody has taken a step. After some time away many cards come at once: they are one piece of news. */
const orderNews = merge(
  eventBus.on(OrderCardEvent),
  eventBus.on(OrderChangedEvent),
  eventBus.on(OrderPhotosChangedEvent),
).pipe(auditTime(300))

/** Calls whenever an order of the signed-in user may have changed. */
export function useOrderNews(listener: () => void) {
  const onNews = useEffectEvent(listener)
  useEffect(() => {
    const subscription = orderNews.subscribe(() => onNews())
    return () => subscription.unsubscribe()
  }, [])
}

/** For lists that the server sends as a whole: nothing comes after them. */
export const wholeList = <Entry>(fetch: () => Promise<Entry[] | undefined>): PageSource<Entry> => ({
  async fetchPage() {
    const entries = await fetch()
    return entries && { entries, count: 0 }
  },
})

/** The holder of a list of orders, or of what belongs to each of them. It loads anew by itself. */
export function useOrderList<Entry extends Pick<OrderDetail, 'order_id'> = OrderDetail>(
  fetch: () => Promise<Entry[] | undefined>,
  options: Omit<PagedListOptions<Entry>, 'idOf'> = {},
): PagedListBloc<Entry> {
  const bloc = useOwned(
    () => new PagedListBloc(wholeList(fetch), '', { ...options, idOf: ({ order_id }: Entry) => order_id }),
  )
  useOrderNews(() => bloc.add(new LoadEvent()))
  return bloc
}
