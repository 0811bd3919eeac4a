/*
 * Loads the photos and clips of an order side by side and holds them as one `Delivery`. Each
 * answer passes through `sameRecords`, so objects that are already on the screen survive a reload.
 * A deletion needs no reload: `drop` shows a reduced copy and leaves the previous `Delivery` as it
 * was.
 */
import { RecordBloc } from '@/core/bloc/RecordBloc'
import type { UploadedImage } from '@/models/UploadedImage'
import type { VideoInfo } from '@/models/VideoInfo'
import { OrderApi } from '@/orders/OrderApi'

/** What a photographer has delivered for an order. */
export class Delivery {
  constructor(
    readonly photos: UploadedImage[] = [],
    readonly clips: VideoInfo[] = [],
  ) {}

  get isEmpty(): boolean {
    return this.photos.length + this.clips.length === 0
  }

  /**
   * Photos first, then clips. An item without an address still adds an empty string, so the length
   * equals the number of items.
   */
  get addresses(): string[] {
    return [...this.photos.map(({ img_url = '' }) => img_url), ...this.clips.map(({ vcr_url = '' }) => vcr_url)]
  }

  /**
   * 9 photos and 2 clips give `精修9张     视频2条`; without clips, the text ends in the spaces.
   */
  get summaryText(): string {
    const clips = this.clips.length > 0 ? `视频${this.clips.length}条` : ''
    return `精修${this.photos.length}张     ${clips}`
  }

  /**
   * Compares objects, not addresses: an equal copy of a record removes nothing.
   */
  without(gone: UploadedImage | VideoInfo): Delivery {
    const isLeft = (item: UploadedImage | VideoInfo) => item !== gone
    return new Delivery(this.photos.filter(isLeft), this.clips.filter(isLeft))
  }
}

export class GatherRefineBloc extends RecordBloc<Delivery> {
  constructor(orderId: string) {
    super(async () => {
      const [photos, clips] = await Promise.all([
        OrderApi.fetchRefinedPhotos(orderId),
        OrderApi.fetchOrderVideos(orderId),
      ])
      // If either answer is missing, neither is used: otherwise a delivery could appear without
      // its clips as though there were none.
      if (!photos || !clips) return undefined
      return new Delivery(
        sameRecords(photos, this.data?.photos, ({ img_url }) => img_url),
        sameRecords(clips, this.data?.clips, ({ vcr_url }) => vcr_url),
      )
    })
  }

  /** Call it when the server has deleted the item. */
  drop(item: UploadedImage | VideoInfo) {
    if (this.data) this.show(this.data.without(item))
  }
}

/** Keeps the known records: tiles have them as keys, and new ones would draw all pictures again. */
function sameRecords<Item>(items: Item[], before: Item[] = [], addressOf: (item: Item) => string | undefined): Item[] {
  // With `a` and `b` known, an answer of `b` and `c` gives the old `b` and the new `c`, in the
  // answer's order.
  const known = new Map(before.map((item) => [addressOf(item), item]))
  return items.map((item) => known.get(addressOf(item)) ?? item)
}
