import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { listOf, record, recordOf, required, text } from '@/models/decodeRecord'
import { OrderDetail } from '@/models/OrderDetail'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'

/** The photos that a photographer has delivered for an order. */
export class AlbumItem extends recordOf({
  order_id: required(text),
  begin_datetime: text,
  /** The customer's. */
  nickname: text,
  package_title: text,
  spu_id: text,
  title: text,
  /** "1" forbids it, whatever the name says. */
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

  /** What is known of it: the albums are those of the signed-in photographer. */
  get order(): OrderDetail {
    const { order_id, begin_datetime, nickname, package_title } = this
    const camerist_id = ApiClient.currentUsername()
    return OrderDetail.of({ order_id, camerist_id, begin_datetime, nickname, package_title })
  }

  /** Day, customer and package. Made when first asked for: each letter of a search goes through all albums. */
  get searchText(): string {
    this.ownSearchText ??= `${this.dayText}${this.nickname ?? ''}${this.package_title ?? ''}`
    return this.ownSearchText
  }

  /** Words with a space between them may stand anywhere. Phones put 。 behind a word by themselves. */
  isFoundBy(search: string): boolean {
    return search.split(/[\s，。、]+/).every((word) => this.searchText.includes(word))
  }
}
