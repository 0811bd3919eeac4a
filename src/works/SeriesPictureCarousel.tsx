/*
 * Shows the pictures of a series as a swipeable carousel, or a single image view when there are
 * none. `of` selects the size of the cells, and the remaining props go to `Carousel` unchanged.
 */
import type { UploadedImage } from '@/models/UploadedImage'
import { Carousel } from '@/ui/visual/Carousel'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import { SeriesPictureCell } from './SeriesPictureCell'

interface SeriesPictureCarouselProps {
  pictures: UploadedImage[]
  of: 'cover' | 'section'
  onTap: (index: number) => void
  /** Moves the dots, which are at the lower edge without it. */
  dotsClassName?: string
}

/**
 * Places count from 0 but labels from 1, so place 0 reads 第1张照片.
 */
export function SeriesPictureCarousel({ pictures, of, ...carousel }: SeriesPictureCarouselProps) {
  if (pictures.length === 0) return <NetworkImageView address="" />
  return (
    <Carousel
      {...carousel}
      count={pictures.length}
      labelOf={(place) => `第${place + 1}张照片`}
      buildPicture={(place) => pictures[place] && <SeriesPictureCell picture={pictures[place]} of={of} />}
    />
  )
}
