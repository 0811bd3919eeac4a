import { BookingSource } from '@/agreed/BookingSource'
import { OrderStatus, received } from '@/agreed/OrderStatus'
import { RefundReason } from '@/agreed/refundReasons'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { AreaInfo } from './AreaInfo'
import { decimal, integer, listOf, mapOf, record, recordOf, text, unlessEmpty } from './decodeRecord'
import { payModeName } from './payModeName'
import { UploadedImage } from './UploadedImage'

const photos = unlessEmpty(listOf(record(UploadedImage)))

/** An order as customer and photographer see it. `nickname`, `photo`, `score` and `phone` are those of the other side. */
export class OrderDetail extends recordOf({
  order_id: text,
  status: text,
  create_time: text,
  /** The seconds allowed for paying. */
  order_expires_time: text,
  /** The status that the order gets by itself if neither side acts, and when. */
  next_status: text,
  next_tm: text,
  consumer_id: text,
  camerist_id: text,
  nickname: text,
  photo: text,
  score: decimal,
  phone: text,
  group_id: text,

  // The package as booked, and the shoot.
  sku_id: text,
  package_title: text,
  shoot_hour: text,
  /** Empty for a package that counts in hours. */
  shoot_day: text,
  negative_numbers: text,
  refinement_numbers: text,
  extra_refinement_per_price: text,
  /** Seconds. */
  video_long: text,
  suit_numbers: text,
  people_numbers: text,
  begin_datetime: text,
  end_datetime: text,

  // Money.
  basic_price: text,
  total_price: text,
  /** A `BookingSource`. */
  activity_type: text,
  /** Set when the discount on a first order went to another, unpaid order: the photographer of that one. */
  discount_holder: text,
  pay_type: text,
  /** "1" while a payment waits for its confirmation. Not every server tells. */
  is_confirming: text,
  refund_clause: text,
  /** For each reason to cancel, the name of the rule by which the customer would get money back now. */
  refund_rules: mapOf(text),
  refund_policy: text,
  refund_tm: text,
  refund_price: text,
  refund_choose: text,
  refund_reason: text,
  refund_other_reason: text,

  // The photos, and what both sides wrote about the shoot.
  /** "1" when the photos are handed over outside the app. */
  upload_img_type: text,
  refine_imgs: photos,
  /** How many photos there are to choose from, were chosen, and were refined. Not every server sends this: see `countPhotos`. */
  unedited_count: integer,
  chosen_count: integer,
  refined_count: integer,
  story: text,
  camerist_evaluation: text,

  // The crew: who holds which role in the order's group.
  camerist_staff: text,
  camerist_staff_nickname: text,
  fashion_staff: text,
  fashion_staff_nickname: text,
  cosmetician_staff: text,
  cosmetician_staff_nickname: text,
  later_staff: text,
  later_staff_nickname: text,
  field_staff: text,
  field_staff_nickname: text,
  assistant_staff: text,
  assistant_staff_nickname: text,

  // The series as it was when it was booked.
  spu_id: text,
  title: text,
  desc: text,
  stylistic: text,
  viewfinder: text,
  introduce: text,
  text,
  imgs: photos,
  category: text,
  style: listOf(text),
  scene: text,
  service: text,
  members: listOf(text),
  others: listOf(text),
  limit: record(AreaInfo),
  server_limit: listOf(text),
  package_num: text,
  sales: text,
  monthly: text,
  rate: text,
  is_deleted: text,
  /** How long before the shoot customer and photographer meet: "15分钟". */
  early: text,
  place_name: text,
  place_address: text,
  place_img: text,
  /** Longitude first. "0,0" without a place. */
  place_lal: text,
  bookable: text,
  flash: text,
  schedule_range: text,
  work_hours: text,
  workdays: listOf(integer),
  can_not_reserve_days: listOf(text),
  price_float_days: mapOf(text),
  make_tm: text,
  upload_tm: text,
}) {
  override limit = new AreaInfo()
  override imgs: UploadedImage[] = []
  override refine_imgs: UploadedImage[] = []
  override activity_type: string = BookingSource.usual

  get firstImageUrl(): string {
    return this.imgs[0]?.img_url ?? ''
  }

  get firstRefinedImageUrl(): string {
    return this.refine_imgs[0]?.img_url ?? ''
  }

  get placeLongitude(): string | undefined {
    return this.place_lal?.split(',')[0]
  }

  get placeLatitude(): string | undefined {
    return this.place_lal?.split(',')[1]
  }

  get paymentChannelName(): string | undefined {
    return payModeName(this.pay_type)
  }

  /** The photos were handed over outside the app, so the order has no album here. */
  get isDeliveredElsewhere(): boolean {
    return this.upload_img_type === '1'
  }

  /** The customer has paid, or tried to, and the result is not known yet. */
  get isConfirming(): boolean {
    return this.status === OrderStatus.toPay && this.is_confirming === '1'
  }

  /** Neither unpaid, nor cancelled before the photographer has confirmed the order. */
  get isBooked(): boolean {
    return this.status !== OrderStatus.toPay && this.status !== OrderStatus.calledOff
  }

  /** A customer who got a refund keeps the refined photos that had arrived before. */
  get hasAlbum(): boolean {
    if (this.status === OrderStatus.paidBack) return this.refine_imgs.length > 0
    return received.includes(this.status ?? '') && !this.isDeliveredElsewhere
  }

  /** The customer has the photos, and has not written an evaluation yet. */
  get awaitsEvaluation(): boolean {
    return this.status === OrderStatus.toRate || this.status === OrderStatus.ratedByPhotographer
  }

  /** 26年07月 */
  get shootMonthText(): string {
    return formatChineseDate(this.begin_datetime, DateFormat.ZH_YEAR_MONTH)?.slice(2) ?? ''
  }

  get shootDurationText(): string {
    return this.shoot_day ? `${this.shoot_day}天` : `${this.shoot_hour ?? ''}小时`
  }

  get packageSummaryText(): string {
    const video = Number(this.video_long) > 0 ? `   视频花絮 ${this.video_long}秒` : ''
    const outfits = Number(this.suit_numbers) > 0 ? `   服装${this.suit_numbers}套` : ''
    return [
      `${this.package_title ?? ''}套餐：拍摄时间${this.shootDurationText}`,
      `底片${this.negative_numbers ?? ''}   精修${this.refinement_numbers ?? ''}张${video}${outfits}`,
    ].join('\n')
  }
}

interface GivenReason {
  refund_choose?: string
  refund_reason?: string
  refund_other_reason?: string
}

/** The customer's own words if the chosen reason is 其他. */
export const refundReasonText = (refund: GivenReason): string | undefined =>
  refund.refund_choose === RefundReason.other ? refund.refund_other_reason : refund.refund_reason
