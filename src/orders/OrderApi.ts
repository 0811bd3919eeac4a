import { AppLogger } from '@/core/AppLogger'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { OrderListReply } from './orderReplies'

/** What a customer has chosen of a series. The price is the server's. */
export interface ShootWish {
  spu_id: string
  camerist_id: string
  /** `num` of the package. */
  sku_id: string
  begin_datetime: string
  end_datetime: string
  activity_type: string
  share_user?: string
}

/** Undefined when the load has failed: no orders is another thing. */
type Loaded<T> = Promise<T | undefined>

function read<T>(response: ApiResponse, decode: (data: unknown) => T): T | undefined {
  if (!response.ok) return undefined
  try {
    return decode(response.data)
  } catch (error) {
    AppLogger.error(error, 'OrderApi')
    return undefined
  }
}

const list = async (path: string, status: string): Loaded<OrderDetail[]> =>
  read(await ApiClient.get(path, { status }), (data) => OrderListReply.fromJson(data).orders_info_list)

const asCustomer = (status: string) => list('/orders/consumer_order_show/', status)
const asPhotographer = (status: string) => list('/orders/camerist_order_show/', status)

/** Tabs of the photographer's lists that hold several steps. Any other code stands for itself. */
const orderTabs: Record<string, string> = { 10000: '31,32,33,34', 13: '13,14', 16: '16,15' }
const cloudTabs: Record<string, string> = { 0: '6,8,10,11,12', 16: '13,14,15,16' }

/** Requests about orders. */
export const OrderApi = {
  generateOrder: (wish: ShootWish) => ApiClient.post('/orders/generate_order/', { ...wish, text: '' }),

  addWish: ({ activity_type, share_user, ...wish }: ShootWish) =>
    ApiClient.post('/usr/my_wish/', { ...wish, sku_id: Number(wish.sku_id), text: '' }),

  /** One order, as either side sees it. */
  fetchOrderDetail: async (order_id: string): Loaded<OrderDetail> =>
    read(await ApiClient.get('/orders/notice_to_order_inform', { order_id }), (data) => OrderDetail.fromJson(data)),

  /** What the payment provider's part of the phone needs: a text for Alipay, an object for WeChat. */
  fetchThirdPayInfo: (order_id: string, pay_mode: string) => ApiClient.post('/pay/payment/', { order_id, pay_mode }),

  /** Asks whether the order is paid. The server asks the provider. */
  payOrder: (order_id: string) => ApiClient.post('/orders/pay_order/', { order_id }),

  /** A customer's shoots to come, and his albums. */
  fetchPlan: () => asCustomer('5,13,16,15,14,3,6,8,10,11,12,1'),

  fetchOrderList: (tab: string) => asPhotographer(orderTabs[tab] ?? tab),
  fetchCloudOrders: (tab: string) => asPhotographer(cloudTabs[tab] ?? tab),
  fetchScheduleOrders: () => asPhotographer('5,6,7,8,9,10,11,12,13,14,15,16'),
}
