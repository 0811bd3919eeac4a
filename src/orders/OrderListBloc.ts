import { PagedListBloc, type PagedListOptions } from '@/core/bloc/PagedListBloc'
import type { OrderDetail } from '@/models/OrderDetail'

type Options = Omit<PagedListOptions<OrderDetail>, 'idOf'>

/** Orders come whole: one page, and nothing after it. `load` gets the list's `loadKey`. */
export class OrderListBloc<Key = void> extends PagedListBloc<OrderDetail> {
  constructor(load: (key: Key) => Promise<OrderDetail[] | undefined>, options?: Options) {
    const fetchPage = async (_path: string, _page: number, key: unknown) => {
      const entries = await load(key as Key)
      return entries && { entries, count: 0 }
    }
    super({ fetchPage }, '', { idOf: ({ order_id }) => order_id, ...options })
  }
}
