import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { LoadEvent, RefreshEvent, UpdateEvent } from '@/core/bloc/events'
import { DataState, FlagState, InitialState, ResultState, TripleState } from '@/core/bloc/states'
import { AppGlobals } from '@/models/AppGlobals'
import { decodeList } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { CenterApi, type LoadedSeries } from './CenterApi'

/** The sections of a series that have pictures. */
export type SeriesSection = 'desc' | 'stylistic' | 'view' | 'intro' | 'cover'

export interface SeriesPageData extends LoadedSeries {
  images: Record<SeriesSection, UploadedImage[]>
}

/**
 * A series with its photographer and its pictures, in the `data` of a `DataState`. A `LoadEvent` with its `spu_id` asks the
 * server, an `UpdateEvent` takes a draft as its value. A deleted one ends in a `ResultState`. One that is shown stays when it
 * cannot be loaded anew.
 */
export class SeriesPageBloc extends AppBloc {
  private sequence = 0

  constructor(private readonly api = new CenterApi()) {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (event instanceof RefreshEvent) yield new FlagState()
    if (event instanceof UpdateEvent) {
      const user = AppGlobals.currentUser ?? new UserProfile()
      yield this.show({ detail: event.value, user, other: [], isFirstOrder: false })
    }
    if (event instanceof LoadEvent) {
      const loaded = await this.api.fetchSeriesDetail(event.key.spu_id)
      if (loaded === 'deleted') yield new ResultState({ empty: true })
      else if (loaded !== 'failed') yield this.show(loaded)
      else if (!(this.state instanceof DataState)) {
        yield new TripleState({ message: '加载失败', sequence: this.sequence++ })
      }
    }
  }

  private show(series: LoadedSeries) {
    const data: SeriesPageData = { ...series, images: imagesOf(series.detail) }
    return new DataState({ data, sequence: this.sequence++ })
  }
}

const imagesOf = ({ desc_imgs, style_imgs, view_imgs, intro_imgs, cover_imgs }: SeriesPageRecord) => ({
  desc: readPictures(desc_imgs),
  stylistic: readPictures(style_imgs),
  view: readPictures(view_imgs),
  intro: readPictures(intro_imgs),
  cover: readPictures(cover_imgs),
})

const readPictures = (pictures: unknown[] = []) => decodeList(pictures, readPicture)

/** The server sends records, or addresses alone; a draft holds what its editor has put together. */
export function readPicture(picture: unknown): UploadedImage {
  if (picture instanceof UploadedImage) return picture
  if (picture instanceof File) return UploadedImage.of({ localFile: picture })
  return UploadedImage.fromJson(typeof picture === 'string' ? { img_url: picture } : picture)
}
