import { timeText } from '../clock.ts'
import type { Picture } from '../tables/pictures.ts'

export function imageRecord(picture: Picture) {
  return {
    img_url: picture.url,
    width: String(picture.width),
    height: String(picture.height),
    name: picture.name,
    hash: picture.hash,
    size: String(picture.size),
    upload_time: timeText(picture.uploadedAt),
    ori_image: picture.original ?? '',
    requirement: '',
  }
}
