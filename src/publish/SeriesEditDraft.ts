import { mergeSeries } from '@/agreed/mergeSeries'
import { sectionNames } from '@/agreed/seriesParts'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { listOf, mapOf, record, recordOf, text } from '@/models/decodeRecord'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { DraftStore } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'
import { type SectionImages, SeriesPublishForm } from './SeriesPublishForm'
import { seriesChanges } from './seriesChanges'
import { seriesSteps } from './seriesSteps'

/** Photos of the phone that were added to a section, and the addresses of deleted photos. */
class SectionDraft extends recordOf({ section: text, added: listOf(draftPhoto), removed: listOf(text) }) {}

/** The name of the draft. */
export const editDraft = (type: SeriesType, spu_id = '') =>
  `${type === SeriesType.Copy ? 'copy of' : 'series'} ${spu_id}`

const values = mapOf((value: unknown) => value)

/**
 * The unsaved changes of an existing series or a copy, until the photographer saves it or leaves its menu. Unchanged values are not
 * stored: another phone may have saved newer ones since.
 */
export class SeriesEditDraft extends recordOf({
  form: values,
  before: values,
  sections: listOf(record(SectionDraft)),
}) {
  /** The form for an edit menu that opens, with the unsaved changes from before a reload. `thing` is the name of the draft. */
  open(thing: string, form: SeriesPageRecord, images: SectionImages): SeriesPublishForm {
    const written: SeriesPublishForm = SeriesPublishForm.edit(form, images, () => {
      const { sections, ...changes } = seriesChanges(written)
      const kept = sections.map((section) => ({ ...section, added: assetsOf(section.added) }))
      DraftStore.write(thing, { ...changes, sections: kept })
    })
    this.applyTo(written)
    return written
  }

  private applyTo(written: SeriesPublishForm) {
    const { form = {}, before, sections = [] } = this
    const images = sectionNames.map((name) => {
      const { added = [], removed = [] } = sections.find(({ section }) => section === name) ?? {}
      const left = written.images.value[name].filter(({ img_url = '' }) => !removed.includes(img_url))
      return [name, [...left, ...recordsFromAssets(added)]]
    })
    // Drafts of earlier versions also hold the id of the series: only take keys that a step edits.
    const changed = Object.entries(form).filter(([key]) => seriesSteps.some(({ keys }) => keys.includes(key)))
    written.change(mergeSeries(written.form.value, Object.fromEntries(changed), before))
    written.changeImages(Object.fromEntries(images))
  }
}
