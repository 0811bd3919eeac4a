import { sameContent } from '@/core/bloc/sameContent'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { type SectionImages, type SeriesPublishForm, sectionNames } from './SeriesPublishForm'

const addressesOf = (images: readonly UploadedImage[]) => images.map(({ img_url }) => img_url ?? '')

/** What has come and gone in each section. */
const sectionChanges = (before: SectionImages, present: SectionImages) =>
  sectionNames.map((section) => {
    const left = addressesOf(present[section])
    return {
      section,
      added: present[section].filter(({ img_url }) => !img_url),
      removed: addressesOf(before[section]).filter((address) => !left.includes(address)),
    }
  })

/** One answer, though it has several entries: two phones must not make one place of two. */
const place = ['place_lal', 'place_name', 'place_address', 'place_img']

/**
 * What has been changed of an old series since its menu has opened, and how that was: `mergeSeries` puts it over the series as it is
 * by then. The rest may be newer on the server.
 */
export function seriesChanges({ start, form, images }: SeriesPublishForm) {
  const isChanged = (key: string) => !sameContent([form.value[key]], [start.form[key]])
  const changed = Object.keys(form.value).filter((key) => (place.includes(key) ? place : [key]).some(isChanged))
  const pick = (values: SeriesPageRecord): SeriesPageRecord =>
    Object.fromEntries(changed.map((key) => [key, values[key]]))
  return {
    form: pick(form.value),
    before: pick(start.form),
    sections: sectionChanges(start.images, images.value).filter(({ added, removed }) => added.length + removed.length),
  }
}
