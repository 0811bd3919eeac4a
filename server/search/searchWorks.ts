import type { Call } from '../call.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import { optionName } from '../entries/seriesSettings.ts'
import type { Ground } from '../ground.ts'
import { distanceBetween, pointOf, readPoint } from '../map/distance.ts'
import { codeOf, isSameRegion } from '../map/isSameRegion.ts'
import { regionAt } from '../map/regionAt.ts'
import type { Work } from '../tables/entries.ts'
import { findByWords } from './findByWords.ts'
import { readKeywords } from './readKeywords.ts'

/** Kilometres. */
const nearby = 20

function textOf({ store }: Ground, work: Work): string {
  const series = store.tables.entries.get(work.seriesId ?? '')
  const options = series?.kind === 'series' ? [series.form.category, ...series.form.style] : []
  const nickname = store.tables.accounts.get(work.author)?.nickname
  return [work.title, work.text, ...work.tags, work.placeName, nickname, ...options.map(optionName)].join('\n')
}

/**
 * The works that a request asks for. The best matches come first, then the newest or hottest: a search for 苏州河 also finds works from
 * 苏州, but has to begin with those at the river.
 */
export function searchWorks(server: Ground, call: Call): Work[] {
  const { store, relations } = server
  const { words, regions } = readKeywords(call)
  /** A whole city or province, however far its works lie from its middle. */
  const region = call.optionalText('region')
  if (region) regions.push(region)
  const point = readPoint(String(call.params.lat ?? ''), String(call.params.lon ?? ''))
  const isThere = ({ placeAt }: Work) => {
    const place = pointOf(placeAt)
    if (point && !region && distanceBetween(point, place) > nearby) return false
    if (regions.length === 0) return true
    const found = regionAt(place)
    return found !== undefined && regions.every((code) => isSameRegion(codeOf(found), code))
  }
  const wanted = store.tables.entries
    .all()
    .filter((entry) => entry.kind === 'work')
    .filter((work) => work.pictures.length > 0 && !relations.isGone(work) && isThere(work))
  const isByHeat = call.params.sort_by === 'hot_cnt'
  return findByWords(wanted, words, (work) => textOf(server, work))
    .map(({ thing, fit }) => ({ work: thing, fit, heat: isByHeat ? relations.heatOf(thing) : 0 }))
    .sort((one, other) => other.fit - one.fit || other.heat - one.heat || newestFirst(one.work, other.work))
    .map(({ work }) => work)
}
