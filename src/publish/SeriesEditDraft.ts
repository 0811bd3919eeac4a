import { sameContent } from '@/core/bloc/sameContent'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { restoreDraft } from '@/media/restoreDraft'
import { listOf, mapOf, record, recordOf, text } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { DraftStore } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'
import type { SeriesPageData } from '@/works/SeriesPageBloc'
import { type SectionImages, type SeriesPublishForm, sectionNames } from './SeriesPublishForm'
import { sectionChanges } from './sectionChanges'

type Loaded = Pick<SeriesPageData, 'detail' | 'images'>

/** Photos of the phone that were added to a section, and addresses of those that were deleted. */
class SectionDraft extends recordOf({ section: text, added: listOf(draftPhoto), removed: listOf(text) }) {}

/**
 * What a photographer has changed of an old series, until he saves it or leaves its menu. The rest is not kept: he may have saved
 * it on another phone since.
 */
export class SeriesEditDraft extends recordOf({
  form: mapOf((value: unknown) => value),
  sections: listOf(record(SectionDraft)),
}) {
  static restore = (thing: string) => restoreDraft<SeriesEditDraft>(thing, SeriesEditDraft)

  static keep(thing: string, { form, images }: SeriesPublishForm, loaded: Loaded) {
    const changed = Object.entries(form.value).filter(([key, value]) => !sameContent([value], [loaded.detail[key]]))
    const sections = sectionChanges(loaded.images, images.value).map((change) => ({
      ...change,
      added: assetsOf(change.added),
    }))
    DraftStore.write(thing, { form: Object.fromEntries(changed), sections })
  }

  /** The series as it is by now, with these changes. */
  applyTo({ detail, images }: Loaded): { form: SeriesPageRecord; images: SectionImages } {
    const sections = sectionNames.map((name) => {
      const { added = [], removed = [] } = this.sections?.find(({ section }) => section === name) ?? {}
      const left = images[name].filter(({ img_url = '' }) => !removed.includes(img_url))
      return [name, [...left, ...recordsFromAssets(added)]]
    })
    return { form: { ...detail, ...this.form }, images: Object.fromEntries(sections) }
  }
}
