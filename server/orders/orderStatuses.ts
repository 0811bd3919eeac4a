import type { OrderStatus } from '../tables/orders.ts'

/** The steps of an order, as people know them. */
export const orderSteps: Record<OrderStatus, string> = {
  1: '待付款',
  3: '待确认',
  4: '已拒单',
  5: '待拍摄',
  6: '待发片',
  8: '待选片',
  10: '待精修',
  11: '待收片',
  12: '待确认',
  13: '待评价',
  14: '客户已评价',
  15: '摄影师已评价',
  16: '已完成',
  20: '已取消',
  31: '退款中',
  32: '已退款',
  33: '拒绝退款',
  34: '申诉中',
}

/** The photographer sends unedited photos. */
export const beforeChoice: OrderStatus[] = ['6', '8']
/** He sends refined photos and clips. */
export const afterChoice: OrderStatus[] = ['10', '11']
/** The customer has taken them. */
export const received: OrderStatus[] = ['13', '14', '15', '16']
/** He sees the refined ones: nothing of a delivery before it is complete. */
export const showingRefined: OrderStatus[] = ['11', ...received]
/** He sees the unedited ones. */
export const showingUnedited: OrderStatus[] = ['8', '10', '12', ...showingRefined]
/** On the customer's road to his photos, or to his money. */
export const stillOpen: OrderStatus[] = ['1', '3', '5', '6', '8', '10', '11', '12', '31', '33', '34']
/** Paid for, and the refined photos have not come yet. */
export const undelivered: OrderStatus[] = ['3', '5', '6', '8', '10', '31', '33', '34']
/** The shoot takes the photographer's time. */
export const holdingTime: OrderStatus[] = ['1', '3', '5', '31', '33', '34']
