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

/** The works that a request asks for, newest or hottest first. */
export function searchWorks(server: Ground, call: Call): Work[] {
  const { store, relations } = server
  const { words, regions } = readKeywords(call)
  const point = readPoint(String(call.params.lat ?? ''), String(call.params.lon ?? ''))
  const isThere = ({ placeAt }: Work) => {
    const place = pointOf(placeAt)
    if (point && distanceBetween(point, place) > nearby) return false
    if (regions.length === 0) return true
    const region = regionAt(place)
    return region !== undefined && regions.every((code) => isSameRegion(codeOf(region), code))
  }
  const wanted = store.tables.entries
    .all()
    .filter((entry) => entry.kind === 'work')
    .filter((work) => work.pictures.length > 0 && !relations.isGone(work) && isThere(work))
  const found = findByWords(wanted, words, (work) => textOf(server, work))
    .map(({ thing }) => thing)
    .sort(newestFirst)
  if (call.params.sort_by !== 'hot_cnt') return found
  return found
    .map((work) => ({ work, heat: relations.heatOf(work) }))
    .sort((one, other) => other.heat - one.heat)
    .map(({ work }) => work)
}
