import { BehaviorSubject } from 'rxjs'
import { type SeriesSection, sectionNames } from '@/agreed/seriesParts'
import { attempt } from '@/core/attempt'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { inTurn } from '@/core/inTurn'
import { navigator } from '@/core/navigator'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { listOf } from '@/models/decodeRecord'
import { SeriesType } from '@/models/SeriesType'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { photosIn } from '@/storage/draftPhotos'
import { readPicture } from '@/works/SeriesPageBloc'
import { pickedPhotosDraft, SeriesPublishForm } from './SeriesPublishForm'

const path = '/works/drafts_series_img/'
const readPhotos = listOf(readPicture)

const mapSections = <Value>(read: (section: SeriesSection) => Value) =>
  Object.fromEntries(sectionNames.map((section) => [section, read(section)])) as Record<SeriesSection, Value>

const areSame = (some: readonly UploadedImage[], others: readonly UploadedImage[]) =>
  some.length === others.length && some.every((image, place) => image === others[place])

/**
 * The photos of the new series. Each is uploaded as soon as it is picked and the series has an id, so the draft holds none of them for
 * long: the form shows those on the server and those in the upload queue.
 */
class DraftPictures {
  /** Whether the server's photos are loaded. Undefined: still loading. False: that failed. */
  readonly isKnown: BehaviorSubject<boolean | undefined>
  /** All photos in order, also cancelled ones, which `shownIn` leaves out. */
  private readonly lists = mapSections((): UploadedImage[] => [])
  /** Picked, but not in the upload queue yet: the series may get its id late. Until then they are stored with the draft. */
  private readonly picked = new Set<UploadedImage>()
  private readonly oneByOne = inTurn(1)
  /** Being deleted: hidden already, but shown again if the server refuses. */
  private readonly going = new Set<UploadedImage>()
  private deletions: Promise<unknown> = Promise.resolve()
  private loading?: Promise<boolean>
  private cover?: string
  private readonly subscription

  constructor(readonly written: SeriesPublishForm) {
    this.isKnown = new BehaviorSubject(this.spuId ? undefined : true)
    const stored = DraftStore.read(pickedPhotosDraft) ?? {}
    for (const section of sectionNames) {
      for (const image of recordsFromAssets(photosIn(Object(stored[section])))) {
        this.lists[section].push(image)
        this.picked.add(image)
      }
    }
    this.subscription = UploadQueue.notifier.subscribe(() => this.show())
  }

  private get spuId() {
    return this.written.form.value.spu_id
  }

  /**
   * Loads the photos of all sections, or gets an id for a series that has none yet, and hands the picked photos to the upload queue.
   * Tells whether that worked. Waits for deletions: a series that is published before would keep the photos, and a photo that was picked
   * again would be deleted.
   */
  async load(): Promise<boolean> {
    await this.deletions
    if (!this.spuId || !this.isKnown.value) {
      this.loading ??= this.fetch().finally(() => {
        this.loading = undefined
      })
      if (!(await this.loading)) return false
    }
    return this.oneByOne(() => this.sendPicked())
  }

  private async fetch(): Promise<boolean> {
    // After a start, the queue is read late on a slow phone. A series that is published before would lack the photos that still wait in it.
    await UploadQueue.goOn()
    this.forgetTaken()
    const { spuId } = this
    const { former } = SeriesPublishForm
    const response = spuId
      ? await ApiClient.get(path, { spu_id: spuId })
      : await ApiClient.get('/works/up_series', former ? { spu_id: former } : {})
    const { spu_id } = response
    if (spu_id) {
      if (spu_id !== spuId) this.written.change({ spu_id })
      const arrived = Object(response.data)
      for (const section of sectionNames) {
        this.lists[section].unshift(...(readPhotos(arrived[`ser_${section}_img`] ?? []) ?? []))
      }
    }
    if (spuId) this.isKnown.next(spu_id !== undefined)
    this.show()
    return spu_id !== undefined
  }

  /** If the app was closed just when the queue took photos, the draft still has them: they would be shown and sent twice. */
  private forgetTaken() {
    for (const section of sectionNames) {
      const taken = this.waitingIn(section).map(({ pickedAsset }) => pickedAsset?.id)
      for (const image of this.pickedIn(section)) if (taken.includes(image.pickedAsset?.id)) this.picked.delete(image)
    }
    this.keepPicked()
  }

  /** Uploads and deletes photos, so that the section has just these. */
  async change(section: SeriesSection, images: readonly UploadedImage[]) {
    const before = this.written.images.value[section]
    const removed = before.filter((image) => !images.includes(image))
    const added = images.filter((image) => !before.includes(image))
    await Promise.all([...removed.map((image) => this.remove(section, image)), this.add(section, added)])
  }

  private async add(key_name: SeriesSection, images: readonly UploadedImage[]) {
    if (images.length === 0) return
    // Skip photos that the section has already. The server stores equal photos once: deleting one of two would delete both.
    const present = this.written.images.value[key_name].map(({ pickedAsset }) => pickedAsset?.id)
    const added = images.filter(({ pickedAsset }) => pickedAsset && !present.includes(pickedAsset.id))
    for (const image of added) this.picked.add(image)
    this.lists[key_name].push(...added)
    this.keepPicked()
    this.show()
    if (this.picked.size > 0) await this.load()
  }

  private async sendPicked(): Promise<boolean> {
    for (const key_name of sectionNames) {
      const sourceItems = this.pickedIn(key_name)
      // The user may have begun another series meanwhile, or logged out.
      if (sourceItems.length === 0 || !this.written.isPresent) continue
      const finishParams = { key_name, spu_id: this.spuId ?? '' }
      if (!(await UploadQueue.addTask({ taskType: 'publishSeries', sourceItems, finishParams }))) return false
      for (const image of sourceItems) this.picked.delete(image)
      this.keepPicked()
      // At once: after a crash, the photos would be sent twice.
      DraftStore.keep()
      this.show()
    }
    return true
  }

  private pickedIn = (section: SeriesSection) => this.lists[section].filter((image) => this.picked.has(image))

  private keepPicked() {
    if (!this.written.isPresent) return
    const photos = mapSections((section) => assetsOf(this.pickedIn(section)))
    DraftStore.write(pickedPhotosDraft, this.picked.size > 0 ? photos : undefined)
  }

  private remove(key_name: SeriesSection, image: UploadedImage): Promise<void> {
    const deletion = this.delete(key_name, image)
    this.deletions = Promise.all([this.deletions, deletion])
    return deletion
  }

  private async delete(key_name: SeriesSection, image: UploadedImage) {
    this.going.add(image)
    if (this.picked.delete(image)) this.keepPicked()
    this.show()
    // If that fails, the photo stays in the queue, and is shown again.
    await attempt('draftPictures', () => UploadQueue.takeBack(image))
    const { img_url } = image
    const answer = img_url ? await ApiClient.delete(path, { key_name, spu_id: this.spuId, img_url }) : undefined
    if (answer && !answer.ok) showToast(answer.reasonOr('操作失败'))
    else {
      const list = this.lists[key_name]
      this.lists[key_name] = list.filter((other) => other !== image && !(img_url && other.img_url === img_url))
    }
    this.going.delete(image)
    this.show()
  }

  /** The photos of a section that are in the upload queue, in order. */
  private waitingIn(section: SeriesSection) {
    return UploadQueue.tasks
      .flatMap(({ steps }) => steps)
      .filter(({ plan, isFile, answer }) => {
        if (!isFile || answer || !('fields' in plan)) return false
        return plan.fields.key_name === section && plan.fields.spu_id === this.spuId
      })
      .map(({ image }) => image)
  }

  /** Adds photos that the upload queue still holds from before a restart of the app. */
  private takeInWaiting() {
    for (const section of sectionNames) {
      const list = this.lists[section]
      list.push(...this.waitingIn(section).filter((image) => !list.includes(image)))
    }
  }

  /** Without cancelled uploads and photos that are being deleted. Two photos with the same address are shown once. */
  private shownIn(section: SeriesSection): UploadedImage[] {
    const waiting = this.waitingIn(section)
    const addresses = new Set([...this.going].map(({ img_url }) => img_url))
    return this.lists[section].filter((image) => {
      const { img_url } = image
      if (this.going.has(image)) return false
      if (!img_url) return waiting.includes(image) || this.picked.has(image)
      return !addresses.has(img_url) && addresses.add(img_url)
    })
  }

  private show() {
    const { images } = this.written
    this.takeInWaiting()
    const shown = mapSections((section) => this.shownIn(section))
    if (sectionNames.some((section) => !areSame(images.value[section], shown[section]))) images.next(shown)
    const cover = shown.cover.find(({ img_url }) => img_url)?.img_url
    if (!this.isKnown.value || cover === this.cover) return
    this.cover = cover
    this.written.saveProgressMark({ cover })
    // The user is back on the main page, where the draft card shows the cover.
    if (!navigator.canPop) eventBus.fire(new SeriesChangedEvent())
  }

  close() {
    this.subscription.unsubscribe()
  }
}

let present: DraftPictures | undefined

/** The photos of the signed-in user's new series. */
export function draftPictures(): DraftPictures {
  const written = SeriesPublishForm.of(SeriesType.Publish)
  if (present?.written !== written) {
    present?.close()
    present = new DraftPictures(written)
  }
  return present
}
