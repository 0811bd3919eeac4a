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
  // Shows the new status at once, before the list has loaded again, so that the user sees that the step was taken. If the list
  // has another status than the one before the step, the order has moved on since.
  useEvent(OrderChangedEvent, ({ orderId, status, statusBefore }) => {
    if (!orderId) return
    bloc.change((orders) => {
      const order = orders.find((other) => other.order_id === orderId && other.status === statusBefore)
      if (!order) return undefined
      Object.assign(order, { status })
      return orders
    })
  })
  return bloc
}
