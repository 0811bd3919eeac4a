import { listOf, record, recordOf, text, unlessEmpty } from '@/models/decodeRecord'
import { OrderDetail, refundReasonText } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'

/** The orders of one side. */
export class OrderListReply extends recordOf({ orders_info_list: listOf(record(OrderDetail)) }) {
  override orders_info_list: OrderDetail[] = []
}

/** The unedited photos that a customer chooses from. */
export class PhotoChoiceReply extends recordOf({
  recommend_refine_infos: listOf(record(UploadedImage)),
  other_negative_infos: listOf(record(UploadedImage)),
}) {
  override recommend_refine_infos: UploadedImage[] = []
  override other_negative_infos: UploadedImage[] = []
}

/** Who may show the photos of an order. "1" forbids it, in spite of names such as `allow_camerist_share`. */
export class AlbumPermission extends recordOf({ allow_camerist_share: text, only_my_friend: text, no_share: text }) {}

/** What a cancellation would bring back. */
export class CancelQuote extends recordOf({ total_price: text, refund_policy: text }) {}

/** The refund of an order. */
export class RefundInfo extends recordOf({
  status: text,
  refund_tm: text,
  refund_price: text,
  refund_choose: text,
  refund_reason: text,
  refund_other_reason: text,
  refund_policy: text,
  /** Set if the platform refunds without asking the photographer: "appeal", or "ban" of one of the two sides. */
  refund_cause: text,
  next_status: text,
  next_tm: text,
}) {
  get reasonText() {
    return refundReasonText(this)
  }
}

/** One side's evaluation of an order. */
export class OrderEvaluation extends recordOf({
  photo: text,
  nickname: text,
  create_datetime: text,
  consumer_id: text,
  global_stars: text,
  order_id: text,
  content: text,
  title: text,
  topic_tags: listOf(text),
  site: text,
  at_users: listOf(text),
  camerist_stars: text,
  dresser_stars: text,
  truing_stars: text,
  imgs: listOf(record(UploadedImage)),
}) {}

export class EvaluationInfoReply extends recordOf({
  /** The customer's. The server sends an empty object if there is none, or none to be seen. */
  story_info: unlessEmpty(record(OrderEvaluation)),
  camerist_evaluation_info: record(OrderEvaluation),
}) {}
