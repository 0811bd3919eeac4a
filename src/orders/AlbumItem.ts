import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { listOf, record, recordOf, required, text } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'

/** The photos that a photographer has delivered for an order. */
export class AlbumItem extends recordOf({
  order_id: required(text),
  /** The status of the order. Not every server tells. */
  status: text,
  begin_datetime: text,
  /** The customer's. */
  nickname: text,
  package_title: text,
  spu_id: text,
  title: text,
  /** "1" forbids it, in spite of the name. */
  allow_camerist_share: text,
  refines: listOf(record(UploadedImage)),
}) {
  override refines: UploadedImage[] = []
  private ownSearchText?: string

  get coverUrl(): string {
    return this.refines[0]?.img_url ?? ''
  }

  /** 07-04 */
  get dayText(): string {
    return formatChineseDate(this.begin_datetime, DateFormat.MONTH_DAY) ?? ''
  }

  get mayBeShared(): boolean {
    return this.allow_camerist_share !== '1'
  }

  /** The album's order, with the few fields that are known. The photographer is always the signed-in user. */
  get order(): OrderDetail {
    const { order_id, begin_datetime, nickname, package_title } = this
    const camerist_id = ApiClient.currentUsername()
    return OrderDetail.of({ order_id, camerist_id, begin_datetime, nickname, package_title })
  }

  /** Day, customer and package. Cached, because each letter typed into the search reads it of all albums. */
  get searchText(): string {
    this.ownSearchText ??= `${this.dayText}${this.nickname ?? ''}${this.package_title ?? ''}`
    return this.ownSearchText
  }

  /** Each word may stand anywhere in the text. 。 separates words, too: phone keyboards add it by themselves. */
  isFoundBy(search: string): boolean {
    return search.split(/[\s，。、]+/).every((word) => this.searchText.includes(word))
  }
}
