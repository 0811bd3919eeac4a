import { useEffect, useState } from 'react'
import type { UploadedImage } from '@/models/UploadedImage'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import { PagerFrame } from '@/ui/visual/PagerFrame'
import { useTabState, useTabs } from '@/ui/visual/TabController'
import styles from './SeriesPictureCarousel.module.css'
import { SeriesPictureCell } from './SeriesPictureCell'

interface SeriesPictureCarouselProps {
  pictures: UploadedImage[]
  of: 'cover' | 'section'
  onTap: (index: number) => void
  /** Where the dots stand, if not at the lower edge. */
  dotsClassName?: string
}

/** The pictures of a series, one at a time. Fills what it stands in. */
export function SeriesPictureCarousel({ pictures, of, onTap, dotsClassName = '' }: SeriesPictureCarouselProps) {
  const tabs = useTabs()
  const { index } = useTabState(tabs)
  /** Up to here the pictures are fetched: the next one as soon as a finger is there that might want it. */
  const [last, setLast] = useState(0)
  useEffect(() => {
    // There are fewer since the last refresh.
    if (index > 0 && index >= pictures.length) tabs.select(0)
  }, [tabs, index, pictures.length])

  if (pictures.length === 0) return <NetworkImageView address="" />
  return (
    <div className={styles.carousel} onPointerDown={() => setLast(Math.max(last, index + 1))}>
      <PagerFrame
        tabs={tabs}
        count={pictures.length}
        places={[...pictures.keys()]}
        buildPage={(place) => {
          const picture = pictures[place]
          if (!picture || place > last) return null
          return (
            <DebouncedTapArea className={styles.page} aria-label={`第${place + 1}张照片`} onTap={() => onTap(place)}>
              <SeriesPictureCell picture={picture} of={of} />
            </DebouncedTapArea>
          )
        }}
      />
      {pictures.length > 1 && (
        <div className={`${styles.dots} ${dotsClassName}`}>
          {[...pictures.keys()].map((place) => (
            <span key={place} data-on={place === index || undefined} />
          ))}
        </div>
      )}
    </div>
  )
}
