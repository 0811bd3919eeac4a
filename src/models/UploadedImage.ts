import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { recordOf, text } from './decodeRecord'
import type { ImageDisplaySize } from './ImageItem'

/** A picture of an order or a series: on the server, or on its way there. */
export class UploadedImage extends recordOf({
  img_url: text,
  name: text,
  size: text,
  width: text,
  height: text,
  hash: text,
  /** The full-size file. */
  ori_image: text,
  upload_time: text,
  /** The customer's note for the retouching. */
  requirement: text,
}) {
  selected = false
  localFile?: File
  /** A picture or video that was picked from the library and is not on the server yet. */
  pickedAsset?: AlbumAsset

  /** Links a tile with its enlarged picture. File names are not unique: a phone may give all its photos the same one. */
  get transitionTag(): string {
    return this.pickedAsset?.id ?? this.img_url ?? ''
  }

  /** The whole picture between margins of 16. One of unknown size gets a square. */
  fitToScreenWidth(screenWidth: number): ImageDisplaySize {
    const shownWidth = screenWidth - 32
    const [width, height] = [Number(this.width), Number(this.height)]
    return { width: shownWidth, height: width > 0 && height > 0 ? (shownWidth / width) * height : shownWidth }
  }
}

/** A new list, "a" before "b". */
export function sortImagesByName(images: readonly UploadedImage[] | undefined): UploadedImage[] {
  const nameOf = (image: UploadedImage) => image.name ?? ''
  return [...(images ?? [])].sort((one, other) =>
    nameOf(one) < nameOf(other) ? -1 : Number(nameOf(one) > nameOf(other)),
  )
}
