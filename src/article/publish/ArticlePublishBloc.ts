import { AppBloc, BlocStateBase } from '@/core/bloc/AppBloc'
import { InitialState } from '@/core/bloc/states'
import { restoreDraft } from '@/media/restoreDraft'
import { integer, listOf, mapOf, record, recordOf, required, text } from '@/models/decodeRecord'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { PublishExtras } from '@/publish/PublishExtras'
import { DraftStore } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'

export enum ArticleInputType {
  title,
  subtitle,
  content,
  image,
}

/** A block of an article that is being written. */
export class ArticleEditorItem extends recordOf({
  /** Never changes, so that a field keeps its focus and a half-typed word when a block is inserted above it. */
  id: required(integer),
  kind: required(integer),
  text,
  photos: listOf(draftPhoto),
}) {}

/** An uploaded photo. `at` is the time of its upload, in milliseconds. */
class SentPhoto extends recordOf({ address: required(text), at: required(integer) }) {}

/** In milliseconds. After some time, servers delete photos that no article uses. So after six days, a photo is uploaded again. */
const safeTime = 6 * 24 * 3600 * 1000

/** With the size, because the photo library reuses its ids after its database was damaged. */
const keyOf = ({ id, size }: AlbumAsset) => `${id} ${size}`

const blankBlocks = [ArticleInputType.title, ArticleInputType.subtitle, ArticleInputType.content]

export class ArticleDraft extends recordOf({
  /** The first block is the title, and there is only one title. */
  blocks: listOf(record(ArticleEditorItem)),
  extras: record(PublishExtras),
  sent: mapOf(record(SentPhoto)),
  /** Sent as the draft's id, which makes publishing idempotent: after a crash, the article may be sent again. */
  begunAt: integer,
}) {
  override begunAt = Date.now()
  override blocks = blankBlocks.map((kind) => ArticleEditorItem.of({ id: kind, kind }))
  override extras = new PublishExtras()

  get title(): string {
    return this.blocks[0]?.text ?? ''
  }

  /** The address that a photo has on the server, if it is there. */
  addressOf(photo: AlbumAsset): string | undefined {
    const { address, at = 0 } = this.sent?.[keyOf(photo)] ?? {}
    return Date.now() - at < safeTime ? address : undefined
  }
}

const thing = 'article'

/** The present state of the article. */
export class ArticleState extends BlocStateBase {
  constructor(readonly article: ArticleDraft) {
    super()
  }
}

/** The article that the user is writing. It survives a reload; closing the page discards it. */
export class ArticlePublishBloc extends AppBloc {
  /** The block inserted last. */
  newest?: number

  constructor() {
    super(new InitialState())
  }

  get article(): ArticleDraft {
    return this.state instanceof ArticleState ? this.state.article : new ArticleDraft()
  }

  change(part: Partial<ArticleDraft>) {
    if (this.isClosed) return
    const article = ArticleDraft.of({ ...this.article, ...part })
    this.emit(new ArticleState(article))
    DraftStore.write(thing, article)
  }

  indexOf(block: ArticleEditorItem): number {
    return this.article.blocks.findIndex(({ id }) => id === block.id)
  }

  insert(place: number, block: Partial<ArticleEditorItem>) {
    const { blocks } = this.article
    this.newest = Math.max(...blocks.map(({ id = 0 }) => id)) + 1
    this.change({ blocks: blocks.toSpliced(place, 0, ArticleEditorItem.of({ ...block, id: this.newest })) })
  }

  edit(block: ArticleEditorItem, part: Partial<ArticleEditorItem>) {
    const edited = (other: ArticleEditorItem) => ArticleEditorItem.of({ ...other, ...part })
    this.change({ blocks: this.article.blocks.map((other) => (other.id === block.id ? edited(other) : other)) })
  }

  remove(block: ArticleEditorItem) {
    this.change({ blocks: this.article.blocks.filter(({ id }) => id !== block.id) })
  }

  hasSent(photo: AlbumAsset, address: string) {
    this.change({ sent: { ...this.article.sent, [keyOf(photo)]: SentPhoto.of({ address, at: Date.now() }) } })
  }

  override close() {
    if (!this.isClosed) DraftStore.write(thing, undefined)
    super.close()
  }

  async load() {
    if (this.state instanceof ArticleState) return
    const begun = await restoreDraft<ArticleDraft>(thing, ArticleDraft)
    const isWhole = begun.blocks[0]?.kind === ArticleInputType.title
    this.emit(new ArticleState(isWhole ? begun : new ArticleDraft()))
  }
}
