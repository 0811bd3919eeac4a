import { AlbumItem } from '@/camerist/AlbumItem'
import { AppLogger } from '@/core/AppLogger'
import { decodeList } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'
import type { ScheduleSlot } from '@/models/series/SeriesCard'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { SeriesActivityType } from '@/works/directSaleRecord'
import { AlbumPermission, EvaluationInfoReply, OrderListReply, PhotoChoiceReply, RefundInfo } from './orderReplies'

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

const pictures = (response: ApiResponse) =>
  read(response, (data) => decodeList(data as unknown[], (entry) => UploadedImage.fromJson(entry)))

const list = async (path: string, status: string): Loaded<OrderDetail[]> =>
  read(await ApiClient.get(path, { status }), (data) => OrderListReply.fromJson(data).orders_info_list)

const asCustomer = (status: string) => list('/orders/consumer_order_show/', status)
const asPhotographer = (status: string) => list('/orders/camerist_order_show/', status)

/** Tabs of the photographer's list that hold several steps. Any other code stands for itself. */
const orderTabs: Record<string, string> = { 10000: '31,32,33,34', 13: '13,14', 16: '16,15' }

const firstOrder = String(SeriesActivityType.Activity_4)

/** Requests about orders. */
export const OrderApi = {
  /** Also of a wish as it is. That one claims the discount on a first order, which its series had promised. */
  generateOrder: (wish: ShootWish | ScheduleSlot) =>
    ApiClient.post('/orders/generate_order/', { activity_type: firstOrder, ...wish, text: '' }),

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
  fetchUnpaid: () => asCustomer('1'),

  fetchOrderList: (tab: string) => asPhotographer(orderTabs[tab] ?? tab),
  /** All whose photos are on their way to the customer. */
  fetchCloudOrders: () => asPhotographer('6,8,10,11,12'),
  fetchScheduleOrders: () => asPhotographer('5,6,7,8,9,10,11,12,13,14,15,16'),

  /** A photographer's albums, all of them. */
  fetchAlbums: async (): Loaded<AlbumItem[]> =>
    read(await ApiClient.get('/orders/total_album/'), (data) =>
      decodeList(data as unknown[], (entry) => AlbumItem.fromJson(entry)),
    ),

  // A customer's other lists.
  fetchPlanList: () => asCustomer(''),
  fetchVideoStoryList: () => asCustomer('13,16,15,14'),
  deleteOrder: (order_id: string) => ApiClient.delete('/orders/generate_order/', { order_id }),

  // Steps.
  receiveOrder: (order_id: string) => ApiClient.post('/orders/camerist_receive_order/', { order_id, status: '5' }),
  rejectOrder: (order_id: string, reject_choose: string) =>
    ApiClient.post('/orders/camerist_receive_order/', { order_id, status: '4', reject_choose }),
  markPhotosSentOffline: (order_id: string) => ApiClient.post('/orders/other_send_photo/', { order_id }),
  confirmRefineSignal: (order_id: string) => ApiClient.post('/orders/confirm_refine_signal/', { order_id }),
  confirmOtherRefine: (order_id: string) => ApiClient.post('/orders/other_confirm_refine/', { order_id }),

  // Photos.
  fetchPhotoChoice: async (order_id: string): Loaded<PhotoChoiceReply> =>
    read(await ApiClient.get('/orders/customer_choose_refine/', { order_id }), (data) =>
      PhotoChoiceReply.fromJson(data),
    ),
  /** What the customer wants refined, each with his wish. */
  fetchPendingRefines: async (order_id: string): Loaded<UploadedImage[]> =>
    pictures(await ApiClient.get('/orders/get_to_be_refines/', { order_id })),
  choosePhotos: (order_id: string, choose_refine_list: { url: string; requirement: string }[]) =>
    ApiClient.post('/orders/customer_choose_refine/', { order_id, choose_refine_list }),
  fetchRefinedPhotos: async (order_id: string): Loaded<UploadedImage[]> =>
    pictures(await ApiClient.get('/orders/upload_refine/', { order_id })),
  fetchOrderVideos: async (order_id: string): Loaded<VideoInfo[]> =>
    read(await ApiClient.get('/orders/one_click_up_vcr/', { order_id }), (data) =>
      decodeList(data as unknown[], (entry) => VideoInfo.fromJson(entry)),
    ),
  deleteUneditedImage: (order_id: string, img_url: string) =>
    ApiClient.delete('/orders/one_click_uploading_by_one/', { order_id, img_url }),
  deleteRefinedImage: (order_id: string, img_url: string) =>
    ApiClient.delete('/orders/upload_refine/', { order_id, img_url }),
  deleteVideo: (order_id: string, vcr_url: string) =>
    ApiClient.delete('/orders/one_click_up_vcr/', { order_id, vcr_url }),
  fetchAlbumPermission: async (order_id: string): Loaded<AlbumPermission> =>
    read(await ApiClient.get('/orders/album_allow/', { order_id }), (data) => AlbumPermission.fromJson(data)),
  /** "1" forbids the photographer to share the album. */
  saveCameristShare: (order_id: string, allow_choose: '0' | '1') =>
    ApiClient.post('/orders/album_allow/', { order_id, allow_type: '0', allow_choose }),

  // Calling it off.
  cancelOrder: (order_id: string, refund_choose: string, refund_other_reason = '') =>
    ApiClient.post('/orders/refunding_order/', { order_id, refund_choose, refund_other_reason }),
  refundOrder: (order_id: string, status: '32' | '33') =>
    ApiClient.post('/orders/refunded_order/', { order_id, status }),
  appealRefund: (order_id: string, appeal_text: string, appeal_mobile: string) =>
    ApiClient.post('/orders/appeal/', { order_id, appeal_text, appeal_mobile }),
  fetchRefundInfo: async (order_id: string): Loaded<RefundInfo> =>
    read(await ApiClient.get('/orders/refunding_status/', { order_id }), (data) => RefundInfo.fromJson(data)),

  // What was said about it, and finding it again.
  fetchEvaluationInfo: async (order_id: string): Loaded<EvaluationInfoReply> =>
    read(await ApiClient.get('/comments/order_comment/', { order_id }), (data) => EvaluationInfoReply.fromJson(data)),
  searchOrders: async (order_id_key_words: string): Loaded<OrderDetail[]> =>
    read(await ApiClient.get('/orders/order_search/', { order_id_key_words }), (data) =>
      decodeList(data as unknown[], (entry) => OrderDetail.fromJson(entry)),
    ),
}
