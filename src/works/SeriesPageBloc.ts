import type { SeriesSection } from '@/agreed/seriesParts'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { decodeList } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { CenterApi, type LoadedSeries } from './CenterApi'

export interface SeriesPageData extends LoadedSeries {
  images: Record<SeriesSection, UploadedImage[]>
}

/** A series with its photographer and its pictures. */
export class SeriesPageBloc extends RecordBloc<SeriesPageData, string> {
  constructor(username?: string) {
    super(async (spu_id) => {
      const loaded = await new CenterApi().fetchSeriesDetail(spu_id, username)
      return loaded && withImages(loaded)
    })
  }

  showDraft(detail: SeriesPageRecord) {
    const user = AppGlobals.currentUser ?? new UserProfile()
    this.show(withImages({ detail, user, other: [], isFirstOrder: false }))
  }
}

const withImages = (series: LoadedSeries): SeriesPageData => ({ ...series, images: imagesOf(series.detail) })

const imagesOf = ({ desc_imgs, style_imgs, view_imgs, intro_imgs, cover_imgs }: SeriesPageRecord) => ({
  desc: readPictures(desc_imgs),
  stylistic: readPictures(style_imgs),
  view: readPictures(view_imgs),
  intro: readPictures(intro_imgs),
  cover: readPictures(cover_imgs),
})

const readPictures = (pictures: unknown[] = []) => decodeList(pictures, readPicture)

/** Pictures come as records or addresses from the server, and as files or records from the draft of the series editor. */
export function readPicture(picture: unknown): UploadedImage {
  if (picture instanceof UploadedImage) return picture
  if (picture instanceof File) return UploadedImage.of({ localFile: picture })
  return UploadedImage.fromJson(typeof picture === 'string' ? { img_url: picture } : picture)
}
