import { BehaviorSubject } from 'rxjs'
import { formatChineseDate } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { decimal, integer, recordOf, required, text } from '@/models/decodeRecord'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { DraftStore } from '@/storage/DraftStore'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import type { SeriesSection } from '@/works/SeriesPageBloc'
import { SeriesType } from './SeriesType'

export type SectionImages = Readonly<Record<SeriesSection, readonly UploadedImage[]>>

export const noImages: SectionImages = { desc: [], stylistic: [], view: [], intro: [], cover: [] }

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

/** Everybody may come, until the photographer says otherwise. */
function allServed(): string[] {
  const { data } = SeriesSettingsCache.settings.server_limit ?? {}
  return typeof data === 'object' ? Object.keys(data) : []
}

const newForm = (): SeriesPageRecord => ({
  publish_type: 'publish',
  spu_id: '',
  make_tm: formatChineseDate(new Date()) ?? '',
  title: '',
  category: '',
  style: [],
  limit: {},
  scene: '',
  service: '',
  members: [],
  others: [],
  desc: '',
  stylistic: '',
  viewfinder: '',
  introduce: '',
  packages: [],
  server_limit: allServed(),
  bookable: '9000',
  time: '10000',
  flash: '1',
  schedule_range: '',
  work_hours: '',
  workdays: [],
  can_not_reserve_days: [],
  price_float_days: {},
  place_lal: '116.397128,39.916527',
  place_name: '',
  place_address: '',
  place_img: '',
  text: '',
  early: '',
})

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

/** What an older version of the app has written in another way counts as not filled in. */
function readForm(stored: Record<string, unknown> = {}): SeriesPageRecord {
  const form = newForm()
  const fitting = Object.entries(stored).filter(([key, value]) => kindOf(value) === kindOf(form[key]))
  return { ...form, ...Object.fromEntries(fitting) }
}

/**
 * A series that is being written, as the server takes it. The new one and the one in the edit menu have a form each: a look at
 * an old series must not end up in the draft.
 */
export class SeriesPublishForm {
  private static fresh?: SeriesPublishForm
  private static edited?: SeriesPublishForm

  readonly form: BehaviorSubject<SeriesPageRecord>
  /** Of a series that is edited or copied. Those of a new one: see `draftPictures`. */
  readonly images: BehaviorSubject<SectionImages>

  constructor(
    form: SeriesPageRecord,
    images: SectionImages,
    private readonly keep: (written: SeriesPublishForm) => void,
    private readonly account = AppGlobals.currentUser?.username,
  ) {
    this.form = new BehaviorSubject(form)
    this.images = new BehaviorSubject(images)
  }

  static of(type: SeriesType): SeriesPublishForm {
    if (type === SeriesType.Publish) return SeriesPublishForm.loadForm()
    if (!SeriesPublishForm.edited) throw new Error('No series is being edited')
    return SeriesPublishForm.edited
  }

  /** The new series of whoever is signed in, as he has left it. */
  private static loadForm(): SeriesPublishForm {
    const { fresh } = SeriesPublishForm
    if (fresh && fresh.account === AppGlobals.currentUser?.username) return fresh
    return SeriesPublishForm.begin(readForm(DraftStore.read(draftName)))
  }

  private static begin(form: SeriesPageRecord): SeriesPublishForm {
    const keep = (written: SeriesPublishForm) => DraftStore.write(draftName, written.form.value)
    SeriesPublishForm.fresh = new SeriesPublishForm(form, noImages, keep)
    return SeriesPublishForm.fresh
  }

  /** Gives the new series up, or has published it: the next one begins empty. */
  static resetForm() {
    DraftStore.write(draftName, undefined)
    DraftStore.write(markName, undefined)
    SeriesPublishForm.begin(newForm())
  }

  /** The menu of an edited or copied series opens. `keep` is told of each change. */
  static edit(form: SeriesPageRecord, images: SectionImages, keep: (written: SeriesPublishForm) => void) {
    SeriesPublishForm.edited = new SeriesPublishForm(form, images, keep)
    return SeriesPublishForm.edited
  }

  change(values: Partial<SeriesPageRecord>) {
    this.form.next({ ...this.form.value, ...values })
    this.keep(this)
  }

  changeImages(section: SeriesSection, images: readonly UploadedImage[]) {
    this.images.next({ ...this.images.value, [section]: images })
    this.keep(this)
  }

  static readProgressMark(): SeriesProgressMark | undefined {
    try {
      const stored = DraftStore.read(markName)
      return stored && SeriesProgressMark.fromJson(stored)
    } catch {
      return undefined
    }
  }

  static saveProgressMark(mark: Pick<SeriesProgressMark, 'progress' | 'route' | 'page' | 'cover'>) {
    const { title } = SeriesPublishForm.of(SeriesType.Publish).form.value
    DraftStore.write(markName, SeriesProgressMark.of({ ...mark, title }))
  }
}
