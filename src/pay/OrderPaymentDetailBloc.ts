import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent } from '@/core/bloc/events'
import { DataState, InitialState, TripleState } from '@/core/bloc/states'
import { OrderApi } from '@/orders/OrderApi'

/** An order that waits for its payment. Once it is shown, a load that fails leaves it as it is. */
export class OrderPaymentDetailBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof LoadEvent)) return
    const order = await OrderApi.fetchOrderDetail(event.key)
    if (order) yield new DataState({ data: Object.assign(order, { order_id: event.key }) })
    else if (!(this.state instanceof DataState)) yield new TripleState({ message: '加载失败' })
  }
}
