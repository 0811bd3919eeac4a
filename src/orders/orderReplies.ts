import { listOf, record, recordOf } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'

/** The orders of one side. */
export class OrderListReply extends recordOf({ orders_info_list: listOf(record(OrderDetail)) }) {
  override orders_info_list: OrderDetail[] = []
}
