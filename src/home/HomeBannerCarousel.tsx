import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { ListQueryEvent } from '@/core/bloc/events'
import { DataState, InitialState } from '@/core/bloc/states'
import { useBlocState } from '@/core/bloc/useBloc'
import { ImageItem } from '@/models/ImageItem'
import { ApiClient } from '@/net/ApiClient'
import { Carousel } from '@/ui/visual/Carousel'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './HomeBannerCarousel.module.css'

/** The banners of the home page. A `ListQueryEvent` loads them; without an answer the present ones stay. */
export class HomeBannerBloc extends AppBloc {
  constructor() {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ListQueryEvent)) return
    const list = await fetchBanners()
    if (list) yield new DataState({ list })
  }
}

async function fetchBanners(): Promise<ImageItem[] | undefined> {
  const { data } = await ApiClient.get('/main/rotation/')
  const { rotation_short = {}, rotation_long = {} } = (data ?? {}) as Record<string, Record<string, string>>
  const names = Object.keys(rotation_short)
  if (names.length === 0) return undefined
  return names.map((name) => ImageItem.of({ name, img_url: rotation_long[name] }))
}

const turnTime = 3000

interface HomeBannerCarouselProps {
  bloc: HomeBannerBloc
  onTap: (index: number) => void
}

export function HomeBannerCarousel({ bloc, onTap }: HomeBannerCarouselProps) {
  const state = useBlocState(bloc)
  const banners: ImageItem[] = (state instanceof DataState && state.list) || []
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
