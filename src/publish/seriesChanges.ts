import { sectionNames } from '@/agreed/seriesParts'
import { sameContent } from '@/core/bloc/sameContent'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import type { SectionImages, SeriesPublishForm } from './SeriesPublishForm'

const addressesOf = (images: readonly UploadedImage[]) => images.map(({ img_url }) => img_url ?? '')

/** The photos added to and removed from each section. */
const sectionChanges = (before: SectionImages, present: SectionImages) =>
  sectionNames.map((section) => {
    const left = addressesOf(present[section])
    return {
      section,
      added: present[section].filter(({ img_url }) => !img_url),
      removed: addressesOf(before[section]).filter((address) => !left.includes(address)),
    }
  })

/** The keys of the meeting place. They change together: else merging the edits of two phones could mix two places. */
const place = ['place_lal', 'place_name', 'place_address', 'place_img']

/**
 * What was changed in an existing series since its menu opened, and the values before. `mergeSeries` applies that to the series as it
 * is by then: unchanged values may be newer on the server.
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
