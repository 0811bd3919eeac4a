/*
 * Gathers what is shared about a series from the series, its photographer and its covers into one
 * flat object. `from` turns missing texts into empty ones and keeps at most one cover. Style codes
 * become names through `SeriesSettingsCache`, as it stands at the time of the call.
 */
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import type { UserProfile } from '@/models/UserProfile'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

/** A series as it is shared. */
export class SeriesShareContent {
  /** The photographer's avatar. */
  photo = ''
  title = ''
  place = ''
  username = ''
  nickname = ''
  spuId = ''
  /** Its styles. */
  description = ''
  /** The first cover picture. */
  images: UploadedImage[] = []
  shareKind?: 'directSale'

  static from(
    series: Pick<SeriesPageRecord, 'title' | 'spu_id' | 'style'>,
    photographer: Pick<UserProfile, 'photo_url' | 'location' | 'username' | 'nickname'>,
    covers: UploadedImage[],
  ): SeriesShareContent {
    const { photo_url = '', location = '', username = '', nickname = '' } = photographer
    const { title = '', spu_id = '', style } = series
    return Object.assign(new SeriesShareContent(), {
      ...{ photo: photo_url, place: location, username, nickname, title, spuId: spu_id },
      description: styleNames(style),
      images: covers.slice(0, 1),
    })
  }
}

/** Each name begins with a space. */
function styleNames(codes: string[] = []): string {
  const names = SeriesSettingsCache.answersTo('style')
  // With names A and B for two codes the result is ' A B'. An unknown code yields an empty list,
  // which `flatMap` drops, so it leaves no double space.
  return codes.flatMap((code) => (names[code] ? ` ${names[code]}` : [])).join('')
}
