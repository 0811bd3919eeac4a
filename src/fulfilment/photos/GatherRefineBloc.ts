import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, UpdateEvent } from '@/core/bloc/events'
import { DataState, InitialState, TripleState } from '@/core/bloc/states'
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

  get addresses(): string[] {
    return [...this.photos.map(({ img_url = '' }) => img_url), ...this.clips.map(({ vcr_url = '' }) => vcr_url)]
  }

  get summaryText(): string {
    const clips = this.clips.length > 0 ? `视频${this.clips.length}条` : ''
    return `精修${this.photos.length}张     ${clips}`
  }

  without(gone: UploadedImage | VideoInfo): Delivery {
    const isLeft = (item: UploadedImage | VideoInfo) => item !== gone
    return new Delivery(this.photos.filter(isLeft), this.clips.filter(isLeft))
  }
}

/** Takes a `LoadEvent`, and an `UpdateEvent` with a photo or clip that has gone. Its data is a `Delivery`. */
export class GatherRefineBloc extends AppBloc {
  constructor(private readonly orderId: string) {
    super(new InitialState())
  }

  get delivery(): Delivery | undefined {
    return this.state instanceof DataState ? this.state.value : undefined
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof LoadEvent) yield await this.load()
    if (event instanceof UpdateEvent) yield new DataState({ value: this.delivery?.without(event.value) })
  }

  private async load() {
    const [photos, clips] = await Promise.all([
      OrderApi.fetchRefinedPhotos(this.orderId),
      OrderApi.fetchOrderVideos(this.orderId),
    ])
    const { delivery } = this
    // What stands there was delivered, whatever became of the line.
    if (!photos || !clips) return delivery ? this.state : new TripleState({ message: '加载失败' })
    return new DataState({
      value: new Delivery(
        sameRecords(photos, delivery?.photos, ({ img_url }) => img_url),
        sameRecords(clips, delivery?.clips, ({ vcr_url }) => vcr_url),
      ),
    })
  }
}

/** Tiles belong to their records: a picture that stands there is not to be drawn anew. */
function sameRecords<Item>(items: Item[], before: Item[] = [], addressOf: (item: Item) => string | undefined): Item[] {
  const known = new Map(before.map((item) => [addressOf(item), item]))
  return items.map((item) => known.get(addressOf(item)) ?? item)
}
