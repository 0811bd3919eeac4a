import { BehaviorSubject } from 'rxjs'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { listOf } from '@/models/decodeRecord'
import { SeriesType } from '@/models/SeriesType'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { showToast } from '@/platform/showToast'
import { readPicture, type SeriesSection } from '@/works/SeriesPageBloc'
import { SeriesPublishForm, sectionNames } from './SeriesPublishForm'

const path = '/works/drafts_series_img/'
const readPhotos = listOf(readPicture)

const mapSections = (read: (section: SeriesSection) => UploadedImage[]) =>
  Object.fromEntries(sectionNames.map((section) => [section, read(section)])) as Record<SeriesSection, UploadedImage[]>

const areSame = (some: readonly UploadedImage[], others: readonly UploadedImage[]) =>
  some.length === others.length && some.every((image, place) => image === others[place])

/**
 * The photos of the new series. They leave as soon as they are picked, so the phone keeps none of them: its form shows what the
 * server has, and what waits in the queue.
 */
class DraftPictures {
  /** Whether it is known which photos there are. Nothing: the server has not answered yet. */
  readonly isKnown: BehaviorSubject<boolean | undefined>
  /** All that this page has seen, in their order. */
  private readonly lists = mapSections(() => [])
  /** Picked, and not in the queue yet. */
  private readonly leaving = new Set<UploadedImage>()
  /** Deleted, and the server may still refuse. */
  private readonly going = new Set<UploadedImage>()
  private deletions: Promise<unknown> = Promise.resolve()
  private loading?: Promise<boolean>
  private cover?: string
  private readonly subscription

  constructor(readonly written: SeriesPublishForm) {
    this.isKnown = new BehaviorSubject(this.spuId ? undefined : true)
    this.subscription = UploadQueue.notifier.subscribe(() => this.show())
  }

  private get spuId() {
    return this.written.form.value.spu_id
  }

  /** One request brings the photos of all sections; a new series gets its id by it. It tells whether both are there. */
  load(): Promise<boolean> {
    if (this.spuId && this.isKnown.value) return Promise.resolve(true)
    this.loading ??= this.fetch().finally(() => {
      this.loading = undefined
    })
    return this.loading
  }

  private async fetch(): Promise<boolean> {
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

  /** A section has these photos now. */
  async change(section: SeriesSection, images: readonly UploadedImage[]) {
    const before = this.written.images.value[section]
    const removed = before.filter((image) => !images.includes(image))
    const added = images.filter((image) => !before.includes(image))
    await Promise.all([...removed.map((image) => this.remove(section, image)), this.add(section, added)])
  }

  private async add(key_name: SeriesSection, picked: readonly UploadedImage[]) {
    // The server keeps a photo once: deleting one of two would take both.
    const present = this.written.images.value[key_name].map(({ pickedAsset }) => pickedAsset?.id)
    const added = picked.filter(({ pickedAsset }) => pickedAsset && !present.includes(pickedAsset.id))
    if (added.length === 0) return
    const isHis = rememberAccount()
    for (const image of added) this.leaving.add(image)
    this.lists[key_name].push(...added)
    this.show()
    // One that has just been deleted may have been picked again.
    await this.deletions
    const isKnown = await this.load()
    if (!isHis()) return
    if (isKnown) {
      const finishParams = { key_name, spu_id: this.spuId ?? '' }
      await UploadQueue.addTask({ taskType: 'publishSeries', sourceItems: added, finishParams })
    } else showToast('网络异常，请稍后再试')
    for (const image of added) this.leaving.delete(image)
    this.show()
  }

  private remove(key_name: SeriesSection, image: UploadedImage): Promise<void> {
    const deletion = this.delete(key_name, image)
    this.deletions = Promise.all([this.deletions, deletion])
    return deletion
  }

  private async delete(key_name: SeriesSection, image: UploadedImage) {
    this.going.add(image)
    this.show()
    await UploadQueue.takeBack(image)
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

  /** Photos on their way, in their order. */
  private waitingIn(section: SeriesSection) {
    return UploadQueue.tasks
      .flatMap(({ steps }) => steps)
      .filter(({ plan, isFile, answer }) => {
        if (!isFile || answer || !('fields' in plan)) return false
        return plan.fields.key_name === section && plan.fields.spu_id === this.spuId
      })
      .map(({ image }) => image)
  }

  /** The queue may hold photos from before the app was closed. */
  private takeInWaiting() {
    for (const section of sectionNames) {
      const list = this.lists[section]
      list.push(...this.waitingIn(section).filter((image) => !list.includes(image)))
    }
  }

  /** What has been cancelled above the page goes; a photo that the server had already shows once. */
  private shownIn(section: SeriesSection): UploadedImage[] {
    const waiting = this.waitingIn(section)
    const addresses = new Set([...this.going].map(({ img_url }) => img_url))
    return this.lists[section].filter((image) => {
      const { img_url } = image
      if (this.going.has(image)) return false
      if (!img_url) return waiting.includes(image) || this.leaving.has(image)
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
    // Its writer has left already, and looks at its card.
    if (!navigator.canPop) eventBus.fire(new SeriesChangedEvent())
  }

  close() {
    this.subscription.unsubscribe()
  }
}

let present: DraftPictures | undefined

/** Those of the series that whoever is signed in is writing. */
export function draftPictures(): DraftPictures {
  const written = SeriesPublishForm.of(SeriesType.Publish)
  if (present?.written !== written) {
    present?.close()
    present = new DraftPictures(written)
  }
  return present
}
