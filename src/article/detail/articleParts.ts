import type { ArticleItem } from '@/models/entries/ArticleItem'
import { isDraftPhoto } from '@/storage/draftPhotos'
import type { EntryPicture } from './DetailPicture'

type ArticlePart = { subtitle: string } | { text: string } | { picture: EntryPicture; place: number }

export interface ArticleParts {
  /** The first text. The header shows as much of it as fits. */
  opening?: string
  parts: ArticlePart[]
  pictures: EntryPicture[]
}

const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/** The content of an article, in order. Values of a wrong type are left out. */
export function articleParts(article: ArticleItem): ArticleParts {
  const { body = [] } = article
  const pictures: EntryPicture[] = []
  const read = (value: unknown): ArticlePart[] => {
    const picture = isDraftPhoto(value) ? value : article.pictureOf(value)
    return picture ? [{ picture, place: pictures.push(picture) - 1 }] : []
  }
  const parts = body.flatMap((block, index): ArticlePart[] => {
    const [subtitle, text] = [textIn(block.subtitle), textIn(block.content)]
    const blockPictures = () => (Array.isArray(block.imgs) ? block.imgs.flatMap(read) : [])
    if (index === 0) return [...(subtitle ? [{ subtitle }] : []), ...blockPictures()]
    if (text) return [{ text }]
    return subtitle ? [{ subtitle }] : blockPictures()
  })
  return { opening: textIn(body[0]?.content), parts, pictures }
}
