import { BehaviorSubject } from 'rxjs'
import { AppGlobals } from '@/models/AppGlobals'
import { decimal, integer, recordOf, required, text } from '@/models/decodeRecord'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'
import type { SeriesSection } from '@/works/SeriesPageBloc'
import { readForm, requestOf, withoutOldCodes } from './seriesValues'

export type SectionImages = Readonly<Record<SeriesSection, readonly UploadedImage[]>>

export const noImages: SectionImages = { desc: [], stylistic: [], view: [], intro: [], cover: [] }

export const sectionNames = Object.keys(noImages) as SeriesSection[]

/** How far the new series has come: its draft card shows that, and leads back there. */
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

/**
 * A series that is being written, as the server takes it. The new one and the one in the edit menu have a form each: a look at
 * an old series must not end up in the draft.
 */
export class SeriesPublishForm {
  private static fresh?: SeriesPublishForm
  private static edited?: SeriesPublishForm
  /** The last new series, given up or published: its photos need not wait for it any more. */
  static former?: string

  readonly form: BehaviorSubject<SeriesPageRecord>
  /** As they are shown, on the server or not. Those of a new series are kept by `draftPictures`. */
  readonly images: BehaviorSubject<SectionImages>

  private constructor(
    /** As it was when it was opened. */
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

  /** The new series of whoever is signed in, as he has left it. */
  private static loadForm(): SeriesPublishForm {
    const { fresh } = SeriesPublishForm
    const stored = DraftStore.read(draftName)
    // Without a draft its writer has logged out since.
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

  /** The new series that is being written. What comes late for another one, or for another account, must not end up in it. */
  private get isPresent() {
    return SeriesPublishForm.fresh === this && this.account === AppGlobals.currentUser?.username
  }

  /** Gives the new series up, or has published it: the next one begins empty. */
  static resetForm() {
    const { spu_id } = DraftStore.read(draftName) ?? {}
    if (typeof spu_id === 'string' && spu_id) SeriesPublishForm.former = spu_id
    DraftStore.write(draftName, undefined)
    DraftStore.write(markName, undefined)
    SeriesPublishForm.fresh = undefined
  }

  /** The menu of an edited or copied series opens. `keep` is told of each change. */
  static edit(form: SeriesPageRecord, images: SectionImages, keep: () => void) {
    return new SeriesPublishForm({ form: withoutOldCodes(form), images }, keep).takeUp()
  }

  /** Its steps open next: the menu of another series may have come in between. */
  takeUp() {
    SeriesPublishForm.edited = this
    return this
  }

  change(values: Partial<SeriesPageRecord>) {
    this.form.next({ ...this.form.value, ...values })
    this.keep()
  }

  changeImages(images: Partial<SectionImages>) {
    this.images.next({ ...this.images.value, ...images })
    this.keep()
  }

  /** What was changed is dropped. */
  startAgain() {
    this.form.next(this.start.form)
    this.images.next(this.start.images)
    this.keep()
  }

  /** The whole of it, as the server takes a new series. */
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

  /** Of the new series. What is not given stays; before it has got anywhere, there is no mark. */
  saveProgressMark(changes: Partial<SeriesProgressMark>) {
    const before = SeriesPublishForm.readProgressMark()
    if (!this.isPresent || !(before || changes.route)) return
    DraftStore.write(markName, SeriesProgressMark.of({ title: this.form.value.title, ...before, ...changes }))
  }
}
