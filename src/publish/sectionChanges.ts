import type { UploadedImage } from '@/models/UploadedImage'
import { type SectionImages, sectionNames } from './SeriesPublishForm'

const addressesOf = (images: readonly UploadedImage[]) => images.map(({ img_url }) => img_url ?? '')

/** What has come and gone in each section since its pictures were loaded. */
export function sectionChanges(loaded: SectionImages, present: SectionImages) {
  return sectionNames.map((section) => {
    const left = addressesOf(present[section])
    return {
      section,
      added: present[section].filter(({ img_url }) => !img_url),
      removed: addressesOf(loaded[section]).filter((address) => !left.includes(address)),
    }
  })
}
