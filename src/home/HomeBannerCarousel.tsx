import { type RefObject, useEffect, useRef, useState } from 'react'
import { AppBloc, type BlocEvent } from '@/core/bloc/AppBloc'
import { ListQueryEvent } from '@/core/bloc/events'
import { DataState, InitialState } from '@/core/bloc/states'
import { useBlocState } from '@/core/bloc/useBloc'
import type { ImageItem } from '@/models/ImageItem'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { PagerFrame } from '@/ui/visual/PagerFrame'
import { useTabState, useTabs } from '@/ui/visual/TabController'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import { HomeApi } from './HomeApi'
import styles from './HomeBannerCarousel.module.css'

/** The banners of the home page. A `ListQueryEvent` loads them; without an answer the present ones stay. */
export class HomeBannerBloc extends AppBloc {
  constructor(private readonly api = new HomeApi()) {
    super(new InitialState())
  }

  protected async *handle(event: BlocEvent) {
    if (!(event instanceof ListQueryEvent)) return
    const list = await this.api.fetchBanners()
    if (list) yield new DataState({ list })
  }
}

const turnTime = 3000

interface HomeBannerCarouselProps {
  bloc: HomeBannerBloc
  onTap: (index: number) => void
}

/** Pictures that take turns as long as somebody can see them. */
export function HomeBannerCarousel({ bloc, onTap }: HomeBannerCarouselProps) {
  const state = useBlocState(bloc)
  const frame = useRef<HTMLDivElement>(null)
  const tabs = useTabs()
  const { index, isHeld } = useTabState(tabs)
  const isSeen = useIsSeen(frame)
  const banners: ImageItem[] = (state instanceof DataState && state.list) || []
  const count = banners.length

  /** Its picture is fetched before its turn comes. */
  const [next, setNext] = useState(1)
  if (index >= next) setNext(index + 1)

  useEffect(() => {
    // There are fewer since the last refresh.
    if (index > 0 && index >= count) tabs.select(0)
    if (!isSeen || isHeld || count < 2) return
    const turn = setTimeout(() => tabs.select((index + 1) % count), turnTime)
    return () => clearTimeout(turn)
  }, [tabs, index, isHeld, isSeen, count])

  return (
    <div ref={frame} className={styles.carousel}>
      {count > 0 && (
        <PagerFrame
          tabs={tabs}
          count={count}
          places={[...banners.keys()]}
          buildPage={(place) =>
            place <= next && (
              <DebouncedTapArea className={styles.banner} aria-label="活动" onTap={() => onTap(place)}>
                <NetworkImageView
                  address={banners[place]?.img_url}
                  imageType={QVImageType.nomal}
                  width={355}
                  height={200}
                />
              </DebouncedTapArea>
            )
          }
        />
      )}
      {count > 1 && (
        <div className={styles.dots}>
          {banners.map((banner, place) => (
            <span key={banner.name} data-on={place === index || undefined} />
          ))}
        </div>
      )}
    </div>
  )
}

/** Whether any of it is on screen: not scrolled away, not in a hidden tab, not under another page. */
function useIsSeen(element: RefObject<Element | null>): boolean {
  const [isInView, setInView] = useState(false)
  const isPageSeen = useIsPageSeen()
  useEffect(() => {
    if (!element.current) return
    const observer = new IntersectionObserver(([entry]) => setInView(entry?.isIntersecting ?? false))
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element])
  return isInView && isPageSeen
}
