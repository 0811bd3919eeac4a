/*
 * Loads the banners of the home page and turns them in a carousel. `fetchBanners` joins two maps
 * of the answer by banner name into one array, a `RecordBloc` holds it, and the component draws
 * from there. A tap hands out only the place in that array, so the order of the names decides what
 * a banner opens.
 */
import type { RecordBloc } from '@/core/bloc/RecordBloc'
import { useRecord } from '@/core/bloc/useBloc'
import { ImageItem } from '@/models/ImageItem'
import { ApiClient } from '@/net/ApiClient'
import { Carousel } from '@/ui/visual/Carousel'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './HomeBannerCarousel.module.css'

/** The banners of the home page. */
export async function fetchBanners(): Promise<ImageItem[] | undefined> {
  const { data } = await ApiClient.get('/main/rotation/')
  const { rotation_short = {}, rotation_long = {} } = (data ?? {}) as Record<string, Record<string, string>>
  // The keys give the order: with `{ a, b }` a tap on `b` reports 1. Integer-like names would come
  // first, ascending.
  const names = Object.keys(rotation_short)
  if (names.length === 0) return undefined
  // A name without an entry in `rotation_long` gets no address but keeps its place, so the later
  // indexes don't shift.
  return names.map((name) => ImageItem.of({ name, img_url: rotation_long[name] }))
}

const turnTime = 3000

interface HomeBannerCarouselProps {
  bloc: RecordBloc<ImageItem[]>
  onTap: (index: number) => void
}

export function HomeBannerCarousel({ bloc, onTap }: HomeBannerCarouselProps) {
  const banners = useRecord(bloc) ?? []
  return (
    <div className={styles.banners}>
      {banners.length > 0 && (
        <Carousel
          count={banners.length}
          turnTime={turnTime}
          labelOf={() => '活动'}
          onTap={onTap}
          buildPicture={(place, onSettled) => (
            <NetworkImageView
              address={banners[place]?.img_url}
              imageType={QVImageType.nomal}
              width={355}
              height={200}
              onSettled={onSettled}
            />
          )}
        />
      )}
    </div>
  )
}
