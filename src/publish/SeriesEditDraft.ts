import { recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { restoreDraft } from '@/media/restoreDraft'
import { listOf } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'
import type { SeriesSection } from '@/works/SeriesPageBloc'
import type { SectionImages, SeriesPublishForm } from './SeriesPublishForm'

/** A photo of the phone stands in a draft as it is, one of the server by its record. */
const readImage = (value: unknown) =>
  Object(value).img_url
    ? UploadedImage.fromJson(value)
    : recordsFromAssets([draftPhoto(value)].filter((asset) => asset !== undefined))[0]

/** What a photographer has changed of an old series, until he saves it or leaves its menu. */
export class SeriesEditDraft {
  form?: SeriesPageRecord
  images?: SectionImages

  static fromJson(json: unknown): SeriesEditDraft {
    const { form, images } = Object(json)
    const draft = new SeriesEditDraft()
    if (typeof form !== 'object' || typeof images !== 'object') return draft
    const lists = Object.entries(images as Record<SeriesSection, unknown>)
    draft.form = form
    draft.images = Object.fromEntries(
      lists.map(([section, list]) => [section, listOf(readImage)(list)]),
    ) as unknown as SectionImages
    return draft
  }

  static restore = (thing: string) => restoreDraft(thing, SeriesEditDraft)

  static keep(thing: string, { form, images }: SeriesPublishForm) {
    const lists = Object.entries(images.value).map(([section, list]) => [
      section,
      list.map((image) => (image.img_url ? image.toJson() : image.pickedAsset)),
    ])
    DraftStore.write(thing, { form: form.value, images: Object.fromEntries(lists) })
  }
}
