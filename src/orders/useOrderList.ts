/*
 * Keeps a list of orders current in two ways. A step event changes the matching entry in memory,
 * so that its status shows at once, and news about orders loads the whole list again through
 * `fetch`.
 */
import { PagedListBloc, type PagedListOptions } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { wholeList } from '@/core/bloc/wholeList'
import { OrderChangedEvent } from '@/core/eventBus'
import { useOrderNews } from '@/core/orderNews'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'

/** The state holder of a list of orders, or of something that each order has. It reloads when orders change. */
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
  useOrderNews(() => bloc.load())
  useEvent(OrderChangedEvent, (step) => {
    // `some` stops at the first order on which the step takes effect. That order is changed in
    // place, so the same array goes back; undefined means that no order matched.
    bloc.change((orders) => (orders.some((order) => step.takeEffect(order)) ? orders : undefined))
  })
  return bloc
}
