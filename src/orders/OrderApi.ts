import { booked, delivering, deliveringInOtherVersions, OrderStatus, received, statusesIn } from '@/agreed/OrderStatus'
import { listOf, record } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { VideoInfo } from '@/models/VideoInfo'
import { ApiClient } from '@/net/ApiClient'
import { fetchOr, fetchRecord, withoutData } from '@/net/fetchRecord'
import { AlbumItem } from './AlbumItem'
import { AlbumPermission, EvaluationInfoReply, OrderListReply, PhotoChoiceReply, RefundInfo } from './orderReplies'

/** What a customer has chosen of a series. */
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

/** What was wished for some day may lack something: the server judges it. */
export type BookedWish = Partial<ShootWish> &
  Pick<ShootWish, 'activity_type'> & {
    /** What he has read. The price is the server's: when it is another by now, it books nothing. */
    shown_price?: string
  }

/** A photo to be retouched, and how. */
export interface ChosenPhoto {
  url: string
  requirement: string
}

/** When a shoot begins: "2026-07-04". */
interface ShootDays {
  since?: string
  before?: string
}

const pictures = listOf(record(UploadedImage))

/** Nothing when the load has failed: no orders is another thing. */
const list = (path: string, statuses: readonly string[], days?: ShootDays) =>
  fetchRecord(path, withoutData({}, record(OrderListReply)), { status: statuses.join(), ...days })

/** Where a customer may have an album. */
const withPhotos = [...received, OrderStatus.paidBack]

const consumerOrders = '/orders/consumer_order_show/'
const asCustomer = async (statuses: readonly string[]) => (await list(consumerOrders, statuses))?.orders_info_list
const asPhotographer = async (statuses: readonly string[], days?: ShootDays) =>
  (await list('/orders/camerist_order_show/', statuses, days))?.orders_info_list

/** Requests about orders. */
export const OrderApi = {
  generateOrder: (wish: BookedWish) => ApiClient.post('/orders/generate_order/', { ...wish, text: '' }),

  addWish: ({ activity_type, share_user, ...wish }: ShootWish) =>
    ApiClient.post('/usr/my_wish/', { ...wish, sku_id: Number(wish.sku_id), text: '' }),

  /** One order, as either side sees it. */
  fetchOrderDetail: (order_id: string) =>
    fetchRecord('/orders/notice_to_order_inform', record(OrderDetail), { order_id }),

  /** What the payment provider's part of the phone needs: a text for Alipay, an object for WeChat. */
  fetchThirdPayInfo: (order_id: string, pay_mode: string) => ApiClient.post('/pay/payment/', { order_id, pay_mode }),

  /** Asks whether the order is paid. The server asks the provider. */
  payOrder: (order_id: string) => ApiClient.post('/orders/pay_order/', { order_id }),

  /** A customer's shoots to come, and his albums. */
  fetchPlan: () => list(consumerOrders, [...statusesIn('payment'), ...booked, ...delivering, ...withPhotos]),
  fetchPlansIn: (statuses: readonly string[]) => asCustomer(statuses),

  /** All of a photographer, when no steps are named. */
  fetchOrderList: (statuses: readonly string[]) => asPhotographer(statuses),
  fetchScheduleOrders: (days: ShootDays) =>
    asPhotographer([...statusesIn('shoot'), ...delivering, ...deliveringInOtherVersions, ...received], days),

  /** A photographer's albums, all of them. */
  fetchAlbums: () => fetchRecord('/orders/total_album/', withoutData([], listOf(record(AlbumItem)))),

  // A customer's other lists.
  fetchPlanList: () => asCustomer([]),
  fetchVideoStoryList: () => asCustomer(withPhotos),
  deleteOrder: (order_id: string) => ApiClient.delete('/orders/generate_order/', { order_id }),

  // Steps.
  receiveOrder: (order_id: string) =>
    ApiClient.post('/orders/camerist_receive_order/', { order_id, status: OrderStatus.toShoot }),
  rejectOrder: (order_id: string, reject_choose: string) =>
    ApiClient.post('/orders/camerist_receive_order/', { order_id, status: OrderStatus.turnedDown, reject_choose }),
  markPhotosSentOffline: (order_id: string) => ApiClient.post('/orders/other_send_photo/', { order_id }),
  /** `shown_photos`: what the customer has seen, by address. The server refuses when there is something else by now. */
  confirmRefineSignal: (order_id: string, shown_photos: string[]) =>
    ApiClient.post('/orders/confirm_refine_signal/', { order_id, shown_photos }),
  confirmOtherRefine: (order_id: string) => ApiClient.post('/orders/other_confirm_refine/', { order_id }),

  // Photos.
  fetchPhotoChoice: (order_id: string) =>
    fetchRecord('/orders/customer_choose_refine/', withoutData({}, record(PhotoChoiceReply)), { order_id }),
  /** What the customer wants refined, each with his wish. */
  fetchPendingRefines: (order_id: string) => fetchOr([], '/orders/get_to_be_refines/', pictures, { order_id }),
  /** `shown_choice`: the one that it takes the place of. The server refuses when another phone has sent one since. */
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

  // Calling it off.
  /** `refund_rule`: the name of the rule that the customer was shown. The server refuses when another holds by now. */
  cancelOrder: (
    order_id: string,
    refund: { refund_choose: string; refund_other_reason: string; refund_rule?: string; imgs: string[] },
  ) => ApiClient.post('/orders/refunding_order/', { order_id, ...refund }),
  /** Agrees by `paidBack`, and says no by `refundRefused`. */
  refundOrder: (order_id: string, status: OrderStatus) =>
    ApiClient.post('/orders/refunded_order/', { order_id, status }),
  appealRefund: (order_id: string, appeal: { appeal_text: string; appeal_mobile: string; imgs: string[] }) =>
    ApiClient.post('/orders/appeal/', { order_id, ...appeal }),
  fetchRefundInfo: (order_id: string) => fetchRecord('/orders/refunding_status/', record(RefundInfo), { order_id }),

  // What was said about it, and finding it again.
  fetchEvaluationInfo: (order_id: string) =>
    fetchRecord('/comments/order_comment/', record(EvaluationInfoReply), { order_id }),
  searchOrders: (order_id_key_words: string) =>
    fetchOr([], '/orders/order_search/', listOf(record(OrderDetail)), { order_id_key_words }),
}
