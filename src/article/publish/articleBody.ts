import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { type ArticleBlock, ArticleItem } from '@/models/entries/ArticleItem'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { type ArticleDraft, ArticleInputType } from './ArticlePublishBloc'

/** The blocks below the title, in the server's format. `read` gives the value for a photo; photos without one are left out. */
function bodyOf({ blocks }: ArticleDraft, read: (photo: AlbumAsset) => unknown): ArticleBlock[] {
  return blocks.slice(1).map(({ kind, text = '', photos = [] }) => {
    if (kind === ArticleInputType.image) return { imgs: photos.flatMap((photo) => read(photo) ?? []) }
    return kind === ArticleInputType.subtitle ? { subtitle: text } : { content: text }
  })
}

/** The article as it is sent, with the addresses of its uploaded photos. */
export function requestOf(article: ArticleDraft) {
  const { place_lal, ...extras } = article.extras.request
  const body = JSON.stringify(bodyOf(article, (photo) => article.addressOf(photo)))
  return { title: article.title, body, ...extras, place_lal: place_lal ?? '0,0', draft_id: String(article.begunAt) }
}

/** As readers will see it, with the photos of the phone. */
export function previewOf(article: ArticleDraft): ArticleItem {
  const { friends = [], tags, place_name } = article.extras
  return ArticleItem.of({
    title: article.title,
    body: bodyOf(article, (photo) => photo),
    tags,
    place_name,
    at_friend: Object.fromEntries(friends.map(({ username = '', nickname = '' }) => [username, nickname])),
    upload_tm: formatChineseDate(DateUtil.now()),
  })
}
