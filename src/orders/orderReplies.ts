import { listOf, record, recordOf, text } from '@/models/decodeRecord'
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

/** Who may show the photos of an order. "1" forbids, whatever a name says. */
export class AlbumPermission extends recordOf({ allow_camerist_share: text, only_my_friend: text, no_share: text }) {}

/** A refund that somebody has asked for. */
export class RefundInfo extends recordOf({
  status: text,
  refund_tm: text,
  refund_price: text,
  refund_choose: text,
  refund_reason: text,
  refund_other_reason: text,
  refund_policy: text,
  /** Why the platform pays back, without the photographer: after an "appeal", or a "ban" of one of the two. */
  refund_cause: text,
  next_status: text,
  next_tm: text,
}) {
  get reasonText() {
    return refundReasonText(this)
  }
}

/** What one side has written about an order. Stars are texts. */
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
  story_info: record(OrderEvaluation),
  camerist_evaluation_info: record(OrderEvaluation),
}) {
  /** The customer's. The server sends an empty object where there is none to be seen. */
  get story(): OrderEvaluation | undefined {
    return this.story_info?.order_id ? this.story_info : undefined
  }
}
