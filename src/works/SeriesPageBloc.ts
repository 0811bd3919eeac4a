import type { SeriesSection } from '@/agreed/seriesParts'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { decodeList } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { UploadedImage } from '@/models/UploadedImage'
import { UserProfile } from '@/models/UserProfile'
import { CenterApi } from './CenterApi'

export interface SeriesPageData {
  detail: SeriesPageRecord
  images: Record<SeriesSection, UploadedImage[]>
  /** The photographer. */
  user: UserProfile
  /** Other series of the photographer. */
  other: SeriesSummary[]
  /** The user would get the first-order discount. Undefined until the server has answered. */
  isFirstOrder?: boolean
}

/** A series with its pictures. The rest of its page, such as the photographer's profile, follows when it comes. */
export class SeriesPageBloc extends RecordBloc<SeriesPageData, string> {
  private readonly api = new CenterApi()
  private loads = 0
  /** The load, by its number, that each field came from. */
  private readonly sources: Partial<Record<keyof SeriesPageData, number>> = {}

  constructor(username?: string) {
    super(async (spu_id) => {
      const detail = await this.api.fetchSeriesDetail(spu_id, username)
      // When the page is loaded again, the rest stays until it has been loaded, too.
      return detail && { ...alone(detail), ...this.data, ...withImages(detail) }
    })
  }

  showDraft(detail: SeriesPageRecord) {
    const user = AppGlobals.currentUser ?? new UserProfile()
    this.show({ ...alone(detail), user, ...withImages(detail) })
  }

  protected override async search(load: { key: string }) {
    const number = ++this.loads
    const firstOrder = this.api.checkFirstOrder(load.key)
    const before = this.data
    await super.search(load)
    const { detail } = this.data ?? {}
    if (!detail || this.data === before) return
    this.add(load.key, number, 'user', this.api.fetchUserInfo(detail))
    this.add(load.key, number, 'other', this.api.fetchOtherSeries(detail))
    this.add(load.key, number, 'isFirstOrder', firstOrder)
  }

  /** An older load may be answered late. It counts only where no newer one has brought the field. */
  private async add<Key extends 'user' | 'other' | 'isFirstOrder'>(
    spu_id: string,
    number: number,
    key: Key,
    answer: Promise<SeriesPageData[Key] | null | undefined>,
  ) {
    const value = await answer
    const { data } = this
    if (value == null || data?.detail.spu_id !== spu_id || number < (this.sources[key] ?? 0)) return
    this.sources[key] = number
    this.take({ ...data, [key]: value })
  }
}

/** A series has enough to name and reach its photographer. */
const alone = ({ camerist_id: username, nickname, photo: photo_url }: SeriesPageRecord) => ({
  user: UserProfile.of({ username, nickname, photo_url }),
  other: [],
})

const withImages = (detail: SeriesPageRecord) => ({ detail, images: imagesOf(detail) })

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
