import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { timeText } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import type { Ground } from '../ground.ts'
import type { Article, Entry, Post, Story, Work } from '../tables/entries.ts'
import type { Account } from '../tables/people.ts'
import type { Picture } from '../tables/pictures.ts'
import type { Series } from '../tables/series.ts'
import { imageRecord } from './imageRecord.ts'
import { priceRange, rankBySales, seriesFigures } from './seriesFigures.ts'
import { isFollowing, photographerScore } from './userRecord.ts'
import { flag } from './values.ts'

/** An entry as feeds and detail pages show it to `viewer`. */
export function entryRecord(server: Ground, entry: Entry, viewer: Account | undefined) {
  return { ...kindRecord(server, entry), ...commonFields(server, entry, viewer) }
}

function kindRecord(server: Ground, entry: Entry) {
  switch (entry.kind) {
    case 'work':
      return workFields(server, entry)
    case 'post':
      return postFields(server, entry)
    case 'article':
      return articleFields(server, entry)
    case 'story':
      return storyFields(server, entry)
    case 'series':
      return seriesFields(server, entry)
  }
}

function commonFields(server: Ground, entry: Entry, viewer: Account | undefined) {
  const { store, relations } = server
  const author = store.tables.accounts.get(entry.author)
  return {
    type: entryKinds[entry.kind],
    username: entry.author,
    nickname: author?.nickname ?? '',
    photo: author?.photo ?? '',
    liked_cnt: String(relations.likesOf.count(entry.id)),
    commented_cnt: String(relations.commentsOf.count(entry.id)),
    shared_cnt: String(relations.sharesOf.count(entry.id)),
    collected_cnt: '0',
    do_focus: flag(isFollowing(server, viewer, entry.author)),
    do_thumb_up: flag(viewer !== undefined && store.tables.likes.has(`${viewer.username} ${entry.id}`)),
    is_deleted: flag(entry.isDeleted),
    imgs: coversOf(server, entry).map(imageRecord),
  }
}

/** The pictures that stand for an entry. A series without cover pictures shows the first ones of its sections. */
export function picturesOf(entry: Entry): Picture[] {
  if (entry.kind !== 'series') return entry.pictures
  const { cover, ...others } = entry.sections
  return cover.length > 0 ? cover : Object.values(others).flatMap((pictures) => pictures.slice(0, 1))
}

/**
 * The pictures with which an entry is shown. An article that has none gets its author's avatar, or else a banner, because lists leave out
 * entries without a picture.
 */
export function coversOf({ store }: Pick<Ground, 'store'>, entry: Entry): Picture[] {
  const pictures = picturesOf(entry)
  if (entry.kind !== 'article' || pictures.length > 0) return pictures
  const { photo = '' } = store.tables.accounts.get(entry.author) ?? {}
  const [, demoName = 'banner-1.jpg'] = /^files\/seed\/(.+)$/.exec(photo) ?? []
  return [store.tables.looseUploads.get(photo) ?? demoPicture(demoName, entry.publishedAt)]
}

export function titleOf(entry: Entry): string {
  if (entry.kind === 'series') return entry.form.title
  return entry.kind === 'post' ? entry.text : entry.title
}

/** Of those who can still be visited. */
function nicknames({ store }: Ground, usernames: string[]): Record<string, string> {
  const accounts = usernames.flatMap((username) => store.tables.accounts.get(username) ?? [])
  return Object.fromEntries(accounts.filter(({ isBanned }) => !isBanned).map((one) => [one.username, one.nickname]))
}

/** A series that can still be opened. */
function openSeries({ store, relations }: Ground, id: string | undefined): Series | undefined {
  const entry = id === undefined ? undefined : store.tables.entries.get(id)
  return entry?.kind === 'series' && !relations.isGone(entry) ? entry : undefined
}

function workFields(server: Ground, work: Work) {
  const series = openSeries(server, work.seriesId)
  return {
    works_id: work.id,
    works_type: flag(work.orderId !== undefined),
    camerist_id: work.author,
    title: work.title,
    text: work.text,
    tags: work.tags,
    at_friend: nicknames(server, work.mentions),
    place_name: work.placeName,
    place_lal: work.placeAt,
    relate_id: series?.id ?? '',
    relate_title: series?.form.title ?? '',
    category: series?.form.category ?? '',
    custom_id: '',
    make_tm: timeText(work.madeAt),
    upload_tm: timeText(work.publishedAt),
  }
}

function postFields(server: Ground, post: Post) {
  return {
    saysome_id: post.id,
    text: post.text,
    tags: post.tags,
    at_friend: nicknames(server, post.mentions),
    place_name: post.placeName,
    location: post.placeName,
    lal: post.placeAt,
    make_tm: timeText(post.madeAt),
    upload_tm: timeText(post.publishedAt),
  }
}

function articleFields(server: Ground, article: Article) {
  return {
    article_id: article.id,
    title: article.title,
    body: article.body,
    tags: article.tags,
    at_friend: nicknames(server, article.mentions),
    place_name: article.placeName,
    place_lal: article.placeAt,
    upload_tm: timeText(article.publishedAt),
  }
}

function storyFields(server: Ground, story: Story) {
  const { store, relations } = server
  const series = store.tables.entries.get(story.seriesId) as Series
  const photographer = store.tables.accounts.get(series.author)
  const likes = String(relations.likesOf.count(story.id))
  const figures = seriesFigures(server, series)
  const starText = (stars: number | undefined) => (stars === undefined ? '' : String(stars))
  return {
    story_id: story.id,
    order_id: story.orderId,
    consumer_id: story.author,
    title: story.title,
    content: story.text,
    topic_tags: story.tags,
    evaluate_tags: [],
    at_friend: nicknames(server, story.mentions),
    site: story.placeName,
    site_lal: story.placeAt,
    create_datetime: timeText(story.publishedAt),
    score: String(photographerScore(server, series.author) ?? ''),
    global_stars: starText(story.stars?.overall),
    camerist_stars: starText(story.stars?.photographer),
    dresser_stars: starText(story.stars?.dresser),
    truing_stars: starText(story.stars?.retouching),
    thumb_up_cnt: likes,
    camerist_id: series.author,
    camerist_nickname: photographer?.nickname ?? '',
    camerist_photo: photographer?.photo ?? '',
    fans_cnt: String(relations.followersOf.count(series.author)),
    spu_id: series.id,
    spu_monthly: figures.monthly,
    spu_rate: figures.rate,
    spu_grade: figures.grade,
    spu_style: series.form.style[0] ?? '',
    spu_category: series.form.category,
    spu_limit: series.form.limit,
    ...priceRange(series),
    rank_num: rankBySales(server, series.author, series.form.category),
  }
}

/** In feeds every value of the form is a text, and the text shown is the description. */
function seriesFields(server: Ground, series: Series) {
  const { packages, ...form } = series.form
  const texts = Object.entries(form).map(([key, value]) => [
    key,
    typeof value === 'string' ? value : JSON.stringify(value),
  ])
  return {
    ...(Object.fromEntries(texts) as Record<keyof typeof form, string>),
    spu_id: series.id,
    camerist_id: series.author,
    text: series.form.desc,
    package_num: String(packages.length),
    upload_tm: timeText(series.publishedAt),
    ...seriesFigures(server, series),
  }
}
