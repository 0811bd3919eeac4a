import { OrderStatus } from '@/agreed/OrderStatus'
import { listOf, record } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { ApiClient } from '@/net/ApiClient'
import { fetchOr, fetchRecord } from '@/net/fetchRecord'
import {
  AlbumPermission,
  CancelQuote,
  EvaluationInfoReply,
  OrderListReply,
  PhotoChoiceReply,
  RefundInfo,
} from './orderReplies'

/** A customer's choice on the booking page: to book it, or to put it on the wish list. */
export interface ShootWish {
  spu_id: string
  camerist_id: string
  /** `num` of the package. */
  sku_id: string
  begin_datetime: string
  end_datetime: string
  text: string
  activity_type: string
  share_user?: string
}

/** A choice from the wish list may lack fields: the server checks it. */
export interface BookedWish extends Partial<ShootWish> {
  /** The price that the customer has read. If the server has another one by now, it refuses to book. */
  shown_price?: string
}

/** A photo to be retouched, with the customer's note. */
export interface ChosenPhoto {
  url: string
  requirement: string
}

/** Limits for the first day of a shoot: "2026-07-04". */
interface ShootDays {
  since?: string
  before?: string
}

const pictures = listOf(record(UploadedImage))

/** The statuses of each list, as they are sent: servers may compare the whole text. "" asks for all orders. */
const statusLists = {
  plan: '5,13,16,15,14,3,6,8,10,11,12,1',
  albums: '13,16,15,14',
  schedule: '5,6,7,8,9,10,11,12,13,14,15,16',
}

/** The same for the tabs of a photographer's orders, by their titles. */
export const orderTabs = {
  全部: '',
  待付款: '1',
  待拍摄: '5',
  待确认: '3',
  待收片: '12',
  退款项: '31,32,33,34',
  已完成: '16,15',
  待评价: '13,14',
  已取消: '20',
}

/** Undefined when no answer came, to tell it from an empty list. */
const list = async (path: string, status: string, more?: object) =>
  (await fetchOr(new OrderListReply(), path, record(OrderListReply), { status, ...more }))?.orders_info_list

const asCustomer = (status: string, more?: { refunded_albums: string }) =>
  list('/orders/consumer_order_show/', status, more)
const asPhotographer = (status: string, days?: ShootDays) => list('/orders/camerist_order_show/', status, days)

/** Includes refunded orders that have photos: the customer keeps these. */
const withRefunded = { refunded_albums: '1' }

export const OrderApi = {
  generateOrder: (wish: BookedWish) => ApiClient.post('/orders/generate_order/', wish),

  addWish: ({ activity_type, share_user, ...wish }: ShootWish) =>
    ApiClient.post('/usr/my_wish/', { ...wish, sku_id: Number(wish.sku_id) }),

  /** One order, for customer or photographer. */
  fetchOrderDetail: (order_id: string) =>
    fetchRecord('/orders/notice_to_order_inform', record(OrderDetail), { order_id }),

  /** One order, as its customer sees it before the payment. */
  fetchOrderToPay: (order_id: string) => fetchRecord('/orders/order_inform/', record(OrderDetail), { order_id }),

  /** What the payment app on the phone needs: a text for Alipay, an object for WeChat. */
  fetchThirdPayInfo: (order_id: string, pay_mode: string) => ApiClient.post('/pay/payment/', { order_id, pay_mode }),

  /** Asks whether the order is paid. The server asks the provider. */
  payOrder: (order_id: string) => ApiClient.post('/orders/pay_order/', { order_id }),

  /** A customer's orders under way, and the albums. */
  fetchPlan: () => asCustomer(statusLists.plan, withRefunded),
  fetchPlansIn: (statuses: string) => asCustomer(statuses),

  fetchOrderList: (statuses: string) => asPhotographer(statuses),
  /** Servers that do not know `days` answer with all shoots. */
  fetchScheduleOrders: (days: ShootDays) => asPhotographer(statusLists.schedule, days),

  // A customer's other lists.
  fetchPlanList: () => asCustomer(''),
  fetchVideoStoryList: () => asCustomer(statusLists.albums, withRefunded),
  deleteOrder: (order_id: string) => ApiClient.delete('/orders/generate_order/', { order_id }),

  // Steps of the photographer and the customer.
  receiveOrder: (order_id: string) =>
    ApiClient.post('/orders/camerist_receive_order/', { order_id, status: OrderStatus.toShoot }),
  rejectOrder: (order_id: string, reject_choose: string) =>
    ApiClient.post('/orders/camerist_receive_order/', { order_id, status: OrderStatus.turnedDown, reject_choose }),
  markPhotosSentOffline: (order_id: string) => ApiClient.post('/orders/other_send_photo/', { order_id }),
  /** `shown_photos`: addresses of the photos that the customer has seen. The server refuses if they are others by now. */
  confirmRefineSignal: (order_id: string, shown_photos: string[]) =>
    ApiClient.post('/orders/confirm_refine_signal/', { order_id, shown_photos }),
  confirmOtherRefine: (order_id: string) => ApiClient.post('/orders/other_confirm_refine/', { order_id }),

  // Photos.
  fetchPhotoChoice: (order_id: string) =>
    fetchOr(new PhotoChoiceReply(), '/orders/customer_choose_refine/', record(PhotoChoiceReply), { order_id }),
  /** The photos that the customer wants refined, each with the note for the retouching. */
  fetchPendingRefines: (order_id: string) => fetchOr([], '/orders/get_to_be_refines/', pictures, { order_id }),
  /** `shown_choice`: the earlier choice, which this one replaces. The server refuses if another phone has sent a newer one. */
  choosePhotos: (order_id: string, choose_refine_list: ChosenPhoto[], shown_choice: ChosenPhoto[]) =>
    ApiClient.post('/orders/customer_choose_refine/', { order_id, choose_refine_list, shown_choice }),
  fetchRefinedPhotos: (order_id: string) => fetchOr([], '/orders/upload_refine/', pictures, { order_id }),
  fetchOrderVideos: (order_id: string) =>
    fetchOr([], '/orders/one_click_up_vcr/', listOf(record(VideoInfo)), { order_id }),
  deleteUneditedImage: (order_id: string, img_url: string) =>
    ApiClient.delete('/orders/one_click_uploading_by_one/', { order_id, img_url }),
  deleteRefinedImage: (order_id: string, img_url: string) =>
    ApiClient.delete('/orders/upload_refine/', { order_id, img_url }),
  deleteVideo: (order_id: string, vcr_url: string) =>
    ApiClient.delete('/orders/one_click_up_vcr/', { order_id, vcr_url }),
  fetchAlbumPermission: (order_id: string) =>
    fetchRecord('/orders/album_allow/', record(AlbumPermission), { order_id }),
  /** "1" forbids the photographer to share the album. */
  saveCameristShare: (order_id: string, allow_choose: '0' | '1') =>
    ApiClient.post('/orders/album_allow/', { order_id, allow_type: '0', allow_choose }),

  // Cancellation and refund.
  /** `refund_rule`: the name of the rule that the customer was shown. The server refuses if another one applies by now. */
  cancelOrder: (
    order_id: string,
    refund: { refund_choose: string; refund_other_reason: string; refund_rule?: string; imgs: string[] },
  ) => ApiClient.post('/orders/refunding_order/', { order_id, ...refund }),
  /** The photographer's answer to a refund request: `paidBack` agrees, `refundRefused` refuses. */
  refundOrder: (order_id: string, status: OrderStatus) =>
    ApiClient.post('/orders/refunded_order/', { order_id, status }),
  appealRefund: (order_id: string, appeal: { appeal_text: string; appeal_mobile: string; imgs: string[] }) =>
    ApiClient.post('/orders/appeal/', { order_id, ...appeal }),
  /** `null`: the order has no refund. */
  fetchRefundInfo: (order_id: string) => fetchOr(null, '/orders/refunding_status/', record(RefundInfo), { order_id }),

  // Evaluations and search.
  fetchEvaluationInfo: (order_id: string) =>
    fetchOr(new EvaluationInfoReply(), '/comments/order_comment/', record(EvaluationInfoReply), { order_id }),
  searchOrders: (order_id_key_words: string) =>
    fetchOr([], '/orders/order_search/', listOf(record(OrderDetail)), { order_id_key_words }),

  // No page sends these: order records tell the refund rules, the chat socket makes and changes groups, a new choice replaces the last.
  fetchCancelQuote: (order_id: string, refund_choose: string) =>
    fetchRecord('/orders/refunding_order/', record(CancelQuote), { order_id, refund_choose }),
  deletePendingRefines: (order_id: string, img_url: string) =>
    ApiClient.delete('/orders/get_to_be_refines/', { order_id, img_url }),
  addGroupMembers: (order_id: string, member: { username: string; role: string }) =>
    ApiClient.post('/orders/add_group_members/', { order_id, ...member }),
  bindGroup: (order_id: string, group_id: string) => ApiClient.post('/orders/group_num/', { order_id, group_id }),
  publishTalk: (text: string) => ApiClient.post('/works/get_article/', { text }),
}
