import { timeText } from '../clock.ts'
import type { Picture } from '../tables/pictures.ts'

/** A picture of an order, for its two sides alone: with the file's name, and the original, whose metadata tells the place. */
export const orderImageRecord = (picture: Picture) => ({
  ...imageRecord(picture),
  name: picture.name,
  ori_image: picture.original ?? '',
})

export function imageRecord(picture: Picture) {
  return {
    img_url: picture.url,
    width: String(picture.width),
    height: String(picture.height),
    name: picture.url.split('/').at(-1) ?? '',
    hash: picture.hash,
    size: String(picture.size),
    upload_time: timeText(picture.uploadedAt),
    ori_image: '',
    requirement: '',
  }
}
