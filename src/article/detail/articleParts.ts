import { decodeList } from '@/models/decodeRecord'
import type { ArticleItem } from '@/models/entries/ArticleItem'
import { ImageItem } from '@/models/ImageItem'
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
export function articleParts({ body = [], imgs = [] }: ArticleItem): ArticleParts {
  const pictures: EntryPicture[] = []
  const read = (value: unknown): ArticlePart[] => {
    // If the body has only the address of a picture, its size is in `imgs`.
    const picture =
      typeof value === 'string'
        ? (imgs.find(({ img_url }) => img_url === value) ?? ImageItem.of({ img_url: value }))
        : isDraftPhoto(value)
          ? value
          : decodeList([value], (record) => ImageItem.fromJson(record))[0]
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
