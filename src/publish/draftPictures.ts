import { BehaviorSubject } from 'rxjs'
import { useSubject } from '@/core/useSubject'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { listOf, record } from '@/models/decodeRecord'
import { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import type { SeriesSection } from '@/works/SeriesPageBloc'
import { noImages, type SectionImages, SeriesPublishForm } from './SeriesPublishForm'
import { SeriesType } from './SeriesType'

const path = '/works/drafts_series_img/'
const readPhotos = listOf(record(UploadedImage))
const sections = Object.keys(noImages) as SeriesSection[]

const mapSections = (read: (section: SeriesSection) => readonly UploadedImage[]) =>
  Object.fromEntries(sections.map((section) => [section, read(section)])) as unknown as SectionImages

/** Photos of a section on their way, in their order. */
const waitingIn = (section: SeriesSection) =>
  UploadQueue.tasks
    .flatMap(({ steps }) => steps)
    .filter(({ plan, isFile }) => isFile && 'fields' in plan && plan.fields.key_name === section)
    .map(({ image }) => image)

/**
 * The photos of the new series. They leave as soon as they are picked, so nothing of them is kept here: a section shows what
 * the server has, and what waits in the queue.
 */
class DraftPictures {
  /** Nothing: nobody has asked the server yet, or it has not answered. */
  readonly known = new BehaviorSubject<SectionImages | undefined>(undefined)
  private loading?: Promise<boolean>
  /** Not in the queue yet. */
  private readonly leaving = new Set<UploadedImage>()

  constructor(private readonly written: SeriesPublishForm) {}

  private get spuId() {
    return this.written.form.value.spu_id ?? ''
  }

  /** One request brings the photos of all sections. It tells whether they are there. */
  load(): Promise<boolean> {
    this.loading ??= this.fetch().finally(() => {
      this.loading = undefined
    })
    return this.loading
  }

  private async fetch(): Promise<boolean> {
    if (this.known.value) return true
    if (!this.spuId) return this.begin()
    // What arrives while the server answers may be missing in its lists.
    const before = mapSections(waitingIn)
    const { ok, body, data } = await ApiClient.get(path, { spu_id: this.spuId })
    if (!ok || typeof body.spu_id !== 'string') return false
    this.takeId(body.spu_id)
    const lists = Object(data)
    this.known.next(
      mapSections((section) => {
        const arrived = readPhotos(lists[`ser_${section}_img`] ?? []) ?? []
        return [...new Set([...arrived, ...before[section], ...waitingIn(section)])]
      }),
    )
    return true
  }

  /** Photos need the id of their series. `former`: the half-written one in whose place it comes; its photos go. */
  async begin(former?: string): Promise<boolean> {
    const { ok, body } = await ApiClient.get('/works/up_series', former ? { spu_id: former } : {})
    if (!ok || typeof body.spu_id !== 'string') return false
    this.takeId(body.spu_id)
    this.known.next(noImages)
    return true
  }

  private takeId(spu_id: string) {
    if (spu_id !== this.spuId) this.written.change({ spu_id })
  }

  /** What was cancelled above the page goes; a photo that the server had already shows once. */
  get sections(): SectionImages {
    const { value = noImages } = this.known
    return mapSections((section) => {
      const waiting = waitingIn(section)
      const addresses = new Set<string>()
      return value[section].filter((image) => {
        if (!image.img_url) return waiting.includes(image) || this.leaving.has(image)
        return !addresses.has(image.img_url) && addresses.add(image.img_url)
      })
    })
  }

  async add(key_name: SeriesSection, picked: readonly UploadedImage[]) {
    if (!(await this.load())) return showToast('网络异常，请稍后再试')
    const present = this.sections[key_name].map(({ pickedAsset }) => pickedAsset?.id)
    const added = picked.filter(({ pickedAsset }) => pickedAsset && !present.includes(pickedAsset.id))
    if (added.length === 0) return
    for (const image of added) this.leaving.add(image)
    this.change(key_name, (images) => [...images, ...added])
    const finishParams = { key_name, spu_id: this.spuId }
    await UploadQueue.addTask({ taskType: 'publishSeries', sourceItems: added, finishParams })
    for (const image of added) this.leaving.delete(image)
    this.change(key_name, (images) => images)
  }

  async remove(key_name: SeriesSection, image: UploadedImage) {
    const place = this.sections[key_name].indexOf(image)
    this.change(key_name, (images) => images.filter((other) => other !== image))
    await UploadQueue.takeBack(image)
    const { img_url } = image
    if (!img_url) return
    const { ok } = await ApiClient.delete(path, { key_name, spu_id: this.spuId, img_url })
    if (ok) return
    this.change(key_name, (images) => images.toSpliced(place, 0, image))
    showToast('操作失败')
  }

  private change(section: SeriesSection, change: (images: readonly UploadedImage[]) => readonly UploadedImage[]) {
    const before = this.known.value ?? noImages
    this.known.next({ ...before, [section]: change(before[section]) })
  }
}

const ofForm = new WeakMap<SeriesPublishForm, DraftPictures>()

/** Those of the series that whoever is signed in is writing. */
export function draftPictures(): DraftPictures {
  const written = SeriesPublishForm.of(SeriesType.Publish)
  const pictures = ofForm.get(written) ?? new DraftPictures(written)
  ofForm.set(written, pictures)
  return pictures
}

/** Nothing until they have come. Draws anew with each change here and in the queue. */
export function useDraftPictures(): SectionImages | undefined {
  const pictures = draftPictures()
  useSubject(UploadQueue.notifier, (event) => event)
  return useSubject(pictures.known, (known) => known) && pictures.sections
}
