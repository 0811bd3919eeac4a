import { ifFitting, listOf, numberText, record, recordOf, required, text } from './decodeRecord'

/** A picture of an entry, a series, a photographer or a banner. */
export class ImageItem extends recordOf({
  img_url: text,
  width: required(numberText),
  height: required(numberText),
  name: text,
  hash: text,
  size: text,
  upload_time: text,
}) {}

export const images = ifFitting(listOf(record(ImageItem)))

export interface ImageDisplaySize {
  width: number
  height: number
}

/** The smallest ratio of width to height that a picture has in a feed. */
const narrowest = 0.75

/** The size of a picture in a feed. One of unknown size gets a square, so that its place is kept. */
export function feedImageSize(image: Partial<ImageDisplaySize>, maxWidth: number): ImageDisplaySize {
  const { width, height } = image
  if (!width || !height) return { width: maxWidth, height: maxWidth }
  const tallest = maxWidth / narrowest
  if (width <= maxWidth && height <= tallest) return { width, height }
  return { width: maxWidth, height: Math.min((maxWidth / width) * height, tallest) }
}
