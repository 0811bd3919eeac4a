import { type FieldReader, fromKeys, listOf, recordOf, text } from '@/models/decodeRecord'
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
}
