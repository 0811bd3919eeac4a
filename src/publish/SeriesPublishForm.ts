import { BehaviorSubject } from 'rxjs'
import type { SeriesSection } from '@/agreed/seriesParts'
import { AppGlobals } from '@/models/AppGlobals'
import { decimal, integer, recordOf, required, text } from '@/models/decodeRecord'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'
import { readForm, requestOf, wholeForm } from './seriesValues'

export type SectionImages = Readonly<Record<SeriesSection, readonly UploadedImage[]>>

export const noImages: SectionImages = { desc: [], stylistic: [], view: [], intro: [], cover: [] }

/** Progress of the unfinished new series. Its draft card shows it, and reopens the editor at that step. */
export class SeriesProgressMark extends recordOf({
  /** From 0 to 1. */
  progress: required(decimal),
  route: required(text),
  page: integer,
  title: text,
  cover: text,
}) {}

const draftName = 'PUBLISH_SERIES'
const markName = 'NOT_PUBLISH_SERIES'
/** Photos of the new series that are not in the upload queue yet: see `draftPictures`. */
export const pickedPhotosDraft = 'PUBLISH_SERIES photos'

/**
 * The form of a series, with the server's keys. The new series and the one in the edit menu have a form each, so that opening an
 * existing series does not overwrite the draft of the new one.
 */
export class SeriesPublishForm {
  private static fresh?: SeriesPublishForm
  private static edited?: SeriesPublishForm
  /** Id of the last new series that was given up or published. The server can delete the photos of its draft. */
  static former?: string

  readonly form: BehaviorSubject<SeriesPageRecord>
  /** As the page shows them, uploaded or not. `draftPictures` manages those of a new series. */
  readonly images: BehaviorSubject<SectionImages>

  private constructor(
    /** The state when the form was opened. */
    readonly start: { readonly form: SeriesPageRecord; readonly images: SectionImages },
    private readonly keep: () => void,
    private readonly account = AppGlobals.currentUser?.username,
  ) {
    this.form = new BehaviorSubject(start.form)
    this.images = new BehaviorSubject(start.images)
  }

  static of(type: SeriesType): SeriesPublishForm {
    if (type === SeriesType.Publish) return SeriesPublishForm.loadForm()
    if (!SeriesPublishForm.edited) throw new Error('No series is being edited')
    return SeriesPublishForm.edited
  }

  /** The new series of the signed-in user, restored from its draft. */
  private static loadForm(): SeriesPublishForm {
    const { fresh } = SeriesPublishForm
    const stored = DraftStore.read(draftName)
    // A logout deletes the draft. Then the form in memory is out of date, too.
    if (fresh?.isPresent && stored) return fresh
    const begun = new SeriesPublishForm({ form: readForm(stored), images: noImages }, () => begun.keepDraft())
    SeriesPublishForm.fresh = begun
    begun.keepDraft()
    return begun
  }

  private keepDraft() {
    if (!this.isPresent) return
    DraftStore.write(draftName, this.form.value)
    this.saveProgressMark({ title: this.form.value.title })
  }

  /** Whether this is still the new series of the signed-in user. Late answers for another series or account must not change the draft. */
  get isPresent() {
    return SeriesPublishForm.fresh === this && this.account === AppGlobals.currentUser?.username
  }

  /** The new series was given up or published: the next one begins empty. */
  static resetForm() {
    const { spu_id } = DraftStore.read(draftName) ?? {}
    if (typeof spu_id === 'string' && spu_id) SeriesPublishForm.former = spu_id
    DraftStore.write(draftName, undefined)
    DraftStore.write(markName, undefined)
    DraftStore.write(pickedPhotosDraft, undefined)
    SeriesPublishForm.fresh = undefined
  }

  /** The form for the menu of an edited or copied series. `keep` is called after each change. */
  static edit(form: SeriesPageRecord, images: SectionImages, keep: () => void) {
    return new SeriesPublishForm({ form: wholeForm(form), images }, keep)
  }

  /** Makes this the form that steps edit. The menu calls it before it opens a step, and nobody else: another menu may still be loading. */
  takeUp() {
    SeriesPublishForm.edited = this
  }

  change(values: Partial<SeriesPageRecord>) {
    this.form.next({ ...this.form.value, ...values })
    this.keep()
  }

  changeImages(images: Partial<SectionImages>) {
    this.images.next({ ...this.images.value, ...images })
    this.keep()
  }

  /** Discards all changes. */
  startAgain() {
    this.form.next(this.start.form)
    this.images.next(this.start.images)
    this.keep()
  }

  /** The whole form, as the server expects it. */
  get request(): SeriesPageRecord {
    return requestOf(this.form.value)
  }

  /** As customers will see it. */
  get preview(): SeriesPageRecord {
    const { desc, stylistic, view, intro, cover } = this.images.value
    return {
      ...this.form.value,
      desc_imgs: [...desc],
      style_imgs: [...stylistic],
      view_imgs: [...view],
      intro_imgs: [...intro],
      cover_imgs: [...cover],
    }
  }

  static readProgressMark(): SeriesProgressMark | undefined {
    try {
      const stored = DraftStore.read(markName)
      return stored && SeriesProgressMark.fromJson(stored)
    } catch {
      return undefined
    }
  }

  /** Updates the progress of the new series. The first mark needs a `route`: an untouched series has no mark. */
  saveProgressMark(changes: Partial<SeriesProgressMark>) {
    const before = SeriesPublishForm.readProgressMark()
    if (!this.isPresent || !(before || changes.route)) return
    DraftStore.write(markName, SeriesProgressMark.of({ title: this.form.value.title, ...before, ...changes }))
  }
}
