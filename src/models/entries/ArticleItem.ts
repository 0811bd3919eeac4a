import { decodeList, type FieldReader, fromKeys, listOf, recordOf, text } from '@/models/decodeRecord'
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

export class ArticleItem extends recordOf(
  {
    id: fromKeys(text, 'article_id'),
    title: text,
    body: blocks,
    tags: listOf(text),
    place_name: text,
    place_lal: text,
    upload_tm: text,
  },
  FeedEntry,
) {
  /** The first words of the body, for the card. */
  get summary(): string | undefined {
    return this.body?.find(({ content }) => typeof content === 'string' && content)?.content
  }

  /** The first picture of the body. Where that is an address alone, the record of the article knows its size. */
  get cover(): ImageItem | undefined {
    const pictures = this.body?.find(({ imgs }) => Array.isArray(imgs) && imgs.length > 0)?.imgs ?? []
    const records = pictures.slice(0, 1).filter((picture) => typeof picture !== 'string')
    return decodeList(records, (picture) => ImageItem.fromJson(picture))[0] ?? this.imgs?.[0]
  }
}
