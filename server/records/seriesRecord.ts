import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Series } from '../tables/series.ts'
import { picturesOf } from './entryRecord.ts'
import { imageRecord } from './imageRecord.ts'
import { placeByMonth, priceRange, seriesFigures } from './seriesFigures.ts'
import { flag } from './values.ts'

/** Everything about a series. The editor takes it as its form and sends it back. */
export function seriesRecord(server: Ground, series: Series) {
  const { form, sections } = series
  const author = server.store.tables.accounts.get(series.author)
  return {
    ...form,
    spu_id: series.id,
    camerist_id: series.author,
    nickname: author?.nickname ?? '',
    photo: author?.photo ?? '',
    package_num: form.packages.length,
    upload_tm: timeText(series.publishedAt),
    publish_type: 'publish',
    is_online: flag(!series.isOnSale),
    is_deleted: flag(series.isDeleted),
    ...seriesFigures(server, series),
    desc_imgs: sections.desc.map(imageRecord),
    style_imgs: sections.stylistic.map(imageRecord),
    view_imgs: sections.view.map(imageRecord),
    intro_imgs: sections.intro.map(imageRecord),
    cover_imgs: sections.cover.map(imageRecord),
  }
}

/** A series in the list of its photographer. */
export function seriesSummary(server: Ground, series: Series) {
  const { relations } = server
  const { grade, rate, monthly } = seriesFigures(server, series)
  return {
    spu_id: series.id,
    title: series.form.title,
    category: series.form.category,
    grade,
    rate,
    monthly,
    is_online: flag(!series.isOnSale),
    story_cnt: relations.shownStoriesOf(series.id).length,
    ...priceRange(series),
    rank_num: placeByMonth(server, series) ?? '',
    imgs: picturesOf(series).map(imageRecord),
  }
}
