/*
 * Shows a gallery full screen with a counter that disappears while a picture is dragged. The page
 * keeps the current index in its state and hands it to `ZoomablePager`, which reports a turn
 * through `onIndexChange`; the counter reads the same state. Each picture passes through
 * `sourceOf` when its page is built.
 */
import { useState } from 'react'
import { navigator } from '@/core/navigator'
import { ImageItem } from '@/models/ImageItem'
import { networkImageAddress, QVImageType } from '@/ui/visual/NetworkImageView'
import type { GalleryArguments, GalleryPicture } from './openGallery'
import styles from './PhotoBrowserPage.module.css'
import { ZoomableImage } from './ZoomableImage'
import { ZoomablePager } from './ZoomablePager'

interface PhotoGalleryArguments {
  /** Full addresses. */
  photoList: readonly string[]
  initialIndex: number
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/basePhotoView': PhotoGalleryArguments
  }
}

/**
 * Only text is made into an address here. A picture that is neither a record nor text goes on
 * unchanged.
 */
function sourceOf(picture: GalleryPicture) {
  const source = picture instanceof ImageItem ? (picture.img_url ?? '') : picture
  return typeof source === 'string' ? networkImageAddress(source, QVImageType.none) : source
}

/** Pictures full screen. A tap closes the page, and so does dragging a picture away. */
export function PhotoBrowserPage({ index: first, gallery }: GalleryArguments) {
  // `first` counts at the first render only, so a later change of the prop turns no page.
  const [index, setIndex] = useState(first)
  const [isDragged, setIsDragged] = useState(false)
  return (
    <div className={styles.page}>
      <ZoomablePager
        index={index}
        count={gallery.length}
        onIndexChange={setIndex}
        buildPage={(place) => <ZoomableImage picture={sourceOf(gallery[place] as GalleryPicture)} />}
        onTap={() => navigator.pop()}
        onDragAway={() => navigator.popSwiped()}
        onDrag={setIsDragged}
      />
      {!isDragged && <PicPager index={index} count={gallery.length} />}
    </div>
  )
}

function PicPager({ index, count }: { index: number; count: number }) {
  // The index counts from 0: index 1 of 5 pictures reads "2/5".
  return <div className={styles.pager}>{`${index + 1}/${count}`}</div>
}

/** `PhotoBrowserPage` for pictures that are known by their addresses only. Not in use yet: no page opens it. */
export function PhotoGalleryView({ photoList, initialIndex }: PhotoGalleryArguments) {
  return <PhotoBrowserPage index={initialIndex} gallery={photoList} />
}
