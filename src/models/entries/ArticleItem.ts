import { entryKinds } from '@/agreed/entryKinds'
import { type FieldReader, fromKeys, ifFitting, listOf, recordOf, text } from '@/models/decodeRecord'
import { ImageItem } from '@/models/ImageItem'
import { FeedEntry } from './FeedEntry'

/** One block of an article's body. Pictures are addresses, or pictures of the phone while the article is written. */
export interface ArticleBlock {
  subtitle?: string
  content?: string
  imgs?: unknown[]
}

/** The body travels as a text. An article whose body cannot be read still has its title and pictures. */
const blocks: FieldReader<ArticleBlock[]> = (value) => {
  try {
    const body = JSON.parse(text(value) ?? '')
    return Array.isArray(body) ? body.filter((block) => typeof block === 'object' && block !== null) : undefined
  } catch {
    return undefined
  }
}

/** Some servers send addresses alone. */
const picture: FieldReader<ImageItem> = (value) =>
  typeof value === 'string' ? ImageItem.of({ img_url: value }) : ImageItem.fromJson(value)

export class ArticleItem extends recordOf(
  {
    id: fromKeys(text, 'article_id'),
    title: text,
    body: blocks,
    tags: listOf(text),
    place_name: text,
    place_lal: text,
    upload_tm: text,
    /** The pictures of the body. */
    imgs: ifFitting(listOf(picture)),
  },
  FeedEntry,
) {
  override type?: string = entryKinds.article

  /** The first words of the body, for the card. */
  get summary(): string | undefined {
    return this.body?.find(({ content }) => typeof content === 'string' && content)?.content
  }

  /** The first one in the body. */
  get firstPicture(): ImageItem | undefined {
    const [first] = this.body?.find(({ imgs }) => Array.isArray(imgs) && imgs.length > 0)?.imgs ?? []
    return this.pictureOf(first)
  }

  /** An article without pictures may have a cover from the server. */
  override get cover(): ImageItem | undefined {
    return this.firstPicture ?? super.cover
  }

  override get canBeDeleted() {
    return true
  }

  /** A picture of the body. If the body has only its address, its size is in `imgs`. */
  pictureOf(value: unknown): ImageItem | undefined {
    return this.imgs?.find(({ img_url }) => img_url === value) ?? ifFitting(picture)(value)
  }
}
