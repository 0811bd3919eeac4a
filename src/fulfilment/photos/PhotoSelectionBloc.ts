import { BehaviorSubject } from 'rxjs'
import type { BlocStateBase } from '@/core/bloc/AppBloc'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { sameContent } from '@/core/bloc/sameContent'
import type { OrderDetail } from '@/models/OrderDetail'
import { sortImagesByName, type UploadedImage } from '@/models/UploadedImage'
import { type ChosenPhoto, OrderApi } from '@/orders/OrderApi'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import type { ViewMode } from '@/ui/controls/ViewModeSwitch'
import { choiceOf, PhotoChoiceDraft } from './PhotoChoiceDraft'
import { PhotoSelectionCounter } from './PhotoSelectionCounter'

/** Photos under one title. */
export interface PhotoGroup {
  readonly title: string
  readonly viewMode: ViewMode
  readonly photos: readonly UploadedImage[]
}

/**
 * The unedited photos of an order. The customer marks those to be retouched and writes notes, which are kept in the photos' records. What
 * has not been sent is stored on the phone.
 */
export class PhotoSelectionBloc extends RecordBloc<readonly PhotoGroup[]> {
  /** Apart from the states, so that a mark redraws the numbers, and not the photos. */
  readonly counts: BehaviorSubject<PhotoSelectionCounter>
  private readonly draft: PhotoChoiceDraft
  /** The choice on the server. */
  private sent: ChosenPhoto[] = []

  constructor(
    private readonly order: OrderDetail,
    private readonly isCustomer: boolean,
  ) {
    super(() => this.fetchGroups())
    this.draft = isCustomer ? PhotoChoiceDraft.read(this.thing) : new PhotoChoiceDraft()
    this.counts = new BehaviorSubject(this.counted)
  }

  /** In the order in which the page shows them. */
  get chosen(): UploadedImage[] {
    return this.photos.filter(({ selected }) => selected)
  }

  /** The address of the photo at the top of the screen. Undefined when the page is not scrolled. */
  get place(): string | undefined {
    return this.draft.place
  }

  set place(place: string | undefined) {
    if (place === this.place) return
    this.draft.place = place
    this.keepDraft()
  }

  /** Call it after a mark or a note in the records has changed. */
  keepMarks() {
    this.draft.takeMarks(this.photos, this.sent)
    this.keepDraft()
    this.count()
  }

  setViewMode(group: PhotoGroup, viewMode: ViewMode) {
    this.show(this.groups.map((other) => (other === group ? { ...group, viewMode } : other)))
  }

  /** Replaces the choice on the server, if that is still the one that this phone knows. */
  async send() {
    const choice = choiceOf(this.chosen)
    this.draft.noteSending(choice, this.sent)
    this.keepDraft()
    return OrderApi.choosePhotos(this.order.order_id ?? '', choice, this.sent)
  }

  /** The server has accepted the choice. It has no notes on photos that are not chosen: the draft keeps them for another choice. */
  finish() {
    this.close()
    const hasOthers = this.photos.some(({ selected, requirement }) => !selected && requirement)
    const { wishes, known } = this.draft
    DraftStore.write(this.thing, hasOthers ? { wishes, known } : undefined)
  }

  /** Counts again whenever other photos are shown. */
  protected override emit(state: BlocStateBase) {
    this.count()
    super.emit(state)
  }

  private async fetchGroups() {
    const { order_id = '' } = this.order
    const load = this.awaited
    const [reply, sent] = await Promise.all([
      OrderApi.fetchPhotoChoice(order_id),
      this.isCustomer ? OrderApi.fetchPendingRefines(order_id) : [],
    ])
    // A late answer of an earlier load must not change the marks: it may lack photos that the customer has chosen since.
    if (!reply || !sent || !load || !this.stillCounts(load, reply)) return undefined
    const groups = [
      this.groupOf('摄影师推荐', reply.recommend_refine_infos),
      this.groupOf('其他全部照片', reply.other_negative_infos),
    ].filter(({ photos }) => photos.length > 0)
    // An answer without photos may also be a passing fault of the server: keep the marks until photos come.
    if (this.isCustomer && groups.length > 0) this.mark(groups, sent)
    // Without photos the page shows its empty state, unless it has shown some: then an empty list, as after deleting the last one.
    if (groups.length === 0 && !this.data) return null
    // Unchanged photos keep their layout: else they would move under the finger.
    return sameContent(groups, this.groups) ? this.groups : groups
  }

  private get counted() {
    return new PhotoSelectionCounter(this.order, this.chosen.length, this.photos.length)
  }

  private get thing() {
    return `photos ${this.order.order_id}`
  }

  private get groups(): readonly PhotoGroup[] {
    return this.data ?? []
  }

  private get photos(): UploadedImage[] {
    return this.groups.flatMap(({ photos }) => photos)
  }

  private groupOf(title: string, photos: readonly UploadedImage[]): PhotoGroup {
    // Keep the known records: tiles and an open preview hold them.
    const known = new Map(this.photos.map((photo) => [photo.img_url, photo]))
    return {
      title,
      viewMode: this.groups.find((group) => group.title === title)?.viewMode ?? 0,
      photos: sortImagesByName(photos).map((photo) => known.get(photo.img_url) ?? photo),
    }
  }

  private mark(groups: readonly PhotoGroup[], sent: readonly UploadedImage[]) {
    this.sent = choiceOf(sent)
    const photos = groups.flatMap((group) => group.photos)
    const news = this.draft.mark(photos, sent)
    if (!news) return
    this.keepDraft()
    showToast(news)
  }

  private count() {
    this.counts.next(this.counted)
  }

  private keepDraft() {
    if (this.isCustomer && !this.isClosed) DraftStore.write(this.thing, this.draft)
  }
}
